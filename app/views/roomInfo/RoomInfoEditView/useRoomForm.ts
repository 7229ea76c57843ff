import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { showErrorAlertWithEMessage } from '@/helpers/alerts';
import { useA11yErrorAnnouncement } from '@/helpers/useA11yErrorAnnouncement';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { sendLoadingEvent } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import { announce } from '@/platform/accessibility';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { isWriting } from '@/platform/input/moveFocus';
import { saveRoomSettings } from '@/server/calls/rooms';
import { useWorkspace } from '@/server/useWorkspace';
import { toCallFailure } from '@/store/callFailure';
import { useAppSelector } from '@/store/useAppSelector';
import type { KnownRoom } from '../params';
import { editsSince, isEncrypted, type RoomValues, settingsToSave, standInFor, valuesOf } from './roomValues';

/** Before that, the overlay would take the focus from the field that is wrong. */
const OVERLAY_GONE = 100;

/** The alert gives the focus back to whatever has had it. */
const NAME_FOCUSED = 150;

const LONG = ['topic', 'announcement', 'description'] as const;

/** The form is filled once, so that nothing changes under the user's hands, and again when they reset it. */
export function useRoomForm(room: KnownRoom) {
	const workspace = useWorkspace();
	const [filled, setFilled] = useState(() => valuesOf(room));
	const [timesFilled, setTimesFilled] = useState(1);
	const form = useForm<RoomValues>({ mode: 'onChange', defaultValues: filled });
	const { formState, handleSubmit, reset, setError, setFocus, setValue, watch } = form;
	const values = watch();
	useA11yErrorAnnouncement({ errors: { name: formState.errors.name }, inputValues: values });

	const isChanged = Object.keys(settingsToSave(filled, values, room)).length > 0;
	const isBeingRemoved = useAppSelector(state => state.room.isDeleting && state.room.rid === room.rid);
	useLeaveGuard(isChanged && !isBeingRemoved, {
		rid: room.rid,
		words: () =>
			LONG.filter(name => values[name] !== filled[name])
				.map(name => values[name])
				.join('\n\n')
	});

	function fill(next: RoomValues, edits: Partial<RoomValues> = {}): void {
		setFilled(next);
		setTimesFilled(times => times + 1);
		reset({ ...next, ...edits });
	}

	const submit = handleSubmit(async now => {
		logEvent(events.RI_EDIT_SAVE);
		dismissKeyboard();
		sendLoadingEvent({ visible: true });
		try {
			if (!(await saveRoomSettings(room.rid, settingsToSave(filled, now, room), workspace))) return;
			// Others may have changed the rest since the form was filled.
			const present = { ...valuesOf(room), ...editsSince(filled, now) };
			const saved = { ...present, encrypted: isEncrypted(present), joinCode: standInFor(!!present.joinCode) };
			// The cover may have gone before the answer came.
			fill(saved, editsSince(now, form.getValues()));
			showToast(i18n.t('Settings_succesfully_changed'));
		} catch (error) {
			logEvent(events.RI_EDIT_SAVE_F);
			log(error);
			const action = i18n.t('saving_settings');
			const title = i18n.t('There_was_an_error_while_action', { action });
			workspace.later(OVERLAY_GONE, () => markName(error));
			workspace.later(NAME_FOCUSED, () => showErrorAlertWithEMessage(error, title));
		} finally {
			sendLoadingEvent({ visible: false });
		}
	});

	function markName(error: unknown): void {
		const message = explainName(error);
		if (!message) return;
		setError('name', { message });
		if (!isWriting()) setFocus('name');
		announce(message);
	}

	return {
		control: form.control,
		nameError: formState.errors.name?.message,
		values,
		set: setValue,
		/** What the form was filled with. */
		filled,
		timesFilled,
		isChanged,
		submit,
		reset() {
			logEvent(events.RI_EDIT_RESET);
			fill(valuesOf(room));
		}
	};
}

export type RoomForm = ReturnType<typeof useRoomForm>;

/** What is wrong with the name, when that is why the workspace has refused. */
function explainName(thrown: unknown): string | undefined {
	const { error, reason } = toCallFailure(thrown);
	if (error === 'error-duplicate-channel-name') return i18n.t('Channel_name_already_taken');
	return error === 'error-invalid-room-name' && typeof reason === 'string' ? reason : undefined;
}
