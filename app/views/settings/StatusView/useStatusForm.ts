/*
 * Keeps a draft of the user's status apart from the stored record and sends it to the workspace on
 * request. The parts of the draft begin undefined, and each falls back to a recorded value until
 * the user sets it. A save works with the values of the render it was called from, writes them to
 * the store once the workspace has carried them out, and leaves the screen if nothing was edited
 * in the meantime.
 */
import { useRef, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { sendLoadingEvent } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import { carriedOut } from '@/server/calls/reply';
import { setUserStatus } from '@/server/calls/users';
import { useWorkspace } from '@/server/useWorkspace';
import { setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import type { LoginUser } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';
import { type ClearAfter, computeExpiresAt, getInitialClearAfterState, isPast } from './clearAfter';

export const USER_STATUS_TEXT_MAX_LENGTH = 120;

/** What the user writes lives in the screen until "Save", whatever the workspace tells of their status meanwhile. */
export function useStatusForm(supportsStatusExpiry: boolean) {
	const workspace = useWorkspace();
	const navigation = useAppNavigation();
	const stored = useAppSelector(getUserSelector);
	const opened = useRecordAtOpening(stored);
	const [chosen, setStatus] = useState<string>();
	const [typed, setStatusText] = useState<string>();
	const [chosenEnd, setChosenEnd] = useState<ClearAfter>();
	const edits = { chosen, typed, chosenEnd };
	// `save` closes over the edits of one render. The ref is renewed on each render, so after the
	// wait it tells whether the draft has moved on.
	const latestEdits = useRef(edits);
	latestEdits.current = edits;
	// The presence falls back to the record at opening, but text and expiry follow the store. A
	// typed '' is kept, as `??` passes over undefined and null alone.
	const status = chosen ?? opened.status;
	const statusText = typed ?? stored.statusText ?? '';
	const clearAfter = chosenEnd ?? getInitialClearAfterState(stored.statusExpiresAt);
	const sendsExpiry = supportsStatusExpiry && !!chosenEnd;
	const isTooLong = statusText.length > USER_STATUS_TEXT_MAX_LENGTH;
	const hasNewText = statusText !== (stored.statusText ?? '');
	// Opened as 'online' and stored as 'away' since, an untouched form isn't edited, so it is left
	// freely, yet it is changed and can be saved.
	const isEdited = sendsExpiry || status !== opened.status || hasNewText;
	const isChanged = sendsExpiry || status !== stored.status || hasNewText;

	const letGo = useLeaveGuard(isEdited);

	async function save(): Promise<void> {
		logEvent(events.STATUS_DONE);
		if (sendsExpiry && isPast(clearAfter)) {
			showErrorAlert(i18n.t('Status_moment_is_past'));
			return;
		}
		const expiresAt = sendsExpiry ? computeExpiresAt(clearAfter) : undefined;
		sendLoadingEvent({ visible: true });
		try {
			const isSaved = await carriedOut(setUserStatus(status ?? 'online', statusText, expiresAt, workspace));
			if (!isSaved || !workspace.isCurrent()) return;
			store.dispatch(
				setUser({
					status,
					statusText,
					...(expiresAt !== undefined && { statusExpiresAt: expiresAt ?? undefined })
				})
			);
			logEvent(events.STATUS_CUSTOM);
			showToast(i18n.t('Status_saved_successfully'));
			// Who has gone on typing meanwhile isn't done yet.
			if (!shallowEqual(latestEdits.current, edits)) return;
			letGo();
			// The user may have opened another screen during the request, and going back would
			// then close that one.
			if (navigation.isFocused()) navigation.goBack();
		} catch (error) {
			log(error);
			logEvent(events.STATUS_CUSTOM_F);
			showErrorAlertWithEMessage(error);
		} finally {
			sendLoadingEvent({ visible: false });
		}
	}

	return {
		status,
		setStatus,
		statusText,
		setStatusText,
		clearAfter,
		changeClearAfter: ({ value, customDate = clearAfter.customDate }: ClearAfter) =>
			setChosenEnd({ value, customDate }),
		error: isTooLong ? i18n.t('Status_text_limit_exceeded', { limit: USER_STATUS_TEXT_MAX_LENGTH }) : undefined,
		canSave: !isTooLong && isChanged,
		save: () => void save()
	};
}

/**
 * Right after a login the workspace still counts the user as offline. They haven't chosen that, and it mustn't be sent back
 * with their new text: the form begins anew with the first status that tells more.
 */
function useRecordAtOpening(stored: Partial<LoginUser>): Partial<LoginUser> {
	const [opened, setOpened] = useState(stored);
	const isKnown = ({ status = 'offline' }: Partial<LoginUser>) => status !== 'offline';
	// Setting state while rendering makes React render again at once. It can't loop: the adopted
	// record is known, so the condition is false from then on.
	if (!isKnown(opened) && isKnown(stored)) setOpened(stored);
	return opened;
}
