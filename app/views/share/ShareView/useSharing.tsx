/*
 * Runs one sharing screen, whose text and files come either from a room's composer, through
 * callbacks in the route's params, or from the params alone. `finishShareView` tells the two cases
 * apart: with it the words go back to the composer, without it they go into the store's share
 * params. `isSent` is set as soon as sending starts and cleared if anything stays unsent, and the
 * handlers for leaving do nothing while it is set. The order of the `beforeRemove` listeners
 * matters: the first notes the direction, the guard decides, and the last hands the words back.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { tellRefused } from '@/containers/MessageComposer/attachments/useSelectedAttachments';
import { createMessageActionStore } from '@/containers/room/messageActionStore';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { confirmOpenWriting } from '@/encryption/openWriting';
import { tellFailure } from '@/helpers/alerts';
import { tellUnsentText } from '@/helpers/unsentText';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { forgetFile } from '@/platform/files/files';
import { dismissKeyboard } from '@/platform/input/keyboard';
import { useWorkspace } from '@/server/useWorkspace';
import { onRoomGone } from '@/services/rooms/announceRemoval';
import { shareSetParams } from '@/store/actions/share';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import type { KnownRoom } from '@/views/roomInfo/params';
import { ShareHeader } from './ShareHeader';
import { useContent } from './useContent';
import { useSend } from './useSend';

export type Sharing = ReturnType<typeof useSharing>;

const BACK: readonly string[] = ['GO_BACK', 'POP'];

/** What is shared, until it is sent or taken elsewhere. */
export function useSharing(room: KnownRoom, canWrite: boolean) {
	const { tmid, attachments, text: shared = '', startShareView, finishShareView } = useAppRoute<'ShareView'>().params;
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const isSent = useRef(false);
	// The state initialiser keeps later renders from asking the composer again. Without
	// `startShareView` the screen starts with the shared text, or an empty one, and no quotes.
	const [begun] = useState(() => startShareView?.() ?? { text: shared, selectedMessages: [] });
	// Kept for its identity: `keepWords` compares this very object with the store's, so whoever
	// dispatches new params has to put them here as well.
	const given = useRef(store.getState().share.params);
	const [quotes] = useState(() => createMessageActionStore(null));
	const content = useContent(room, attachments, begun.text);
	const { text, files, words, isChanged } = content;
	const sendNow = useSend({ room, tmid });

	const isInApp = Boolean(finishShareView);
	const isGoingBack = useRef(false);

	const stable = useStableHandlers({
		send: () => void send(),
		/** Whoever chooses another room takes their words along. */
		goes(action: string) {
			// Any action other than those in `BACK` counts as going elsewhere, and the guard below
			// reads this to decide whether words would be lost.
			isGoingBack.current = BACK.includes(action);
			if (!isGoingBack.current || isInApp || isSent.current || !isChanged()) return;
			given.current = { ...given.current, text: words(), isWritten: true };
			store.dispatch(shareSetParams(given.current));
		},
		/** The room's composer gets back what it has lent. */
		leave() {
			if (isSent.current || !finishShareView) return;
			// The ids are read at this moment, so quotes that were removed on this screen don't
			// return to the composer.
			finishShareView({ text: words(), selectedMessages: quotedIds() });
			for (const { path } of attachments) forgetFile(path).catch(log);
		},
		/** A room of the app tells of it by itself, and has the text. */
		losesRoom(rid: string) {
			if (rid !== room.rid || isSent.current || isInApp) return;
			tellUnsentText(words(), i18n.t('Room_not_found'));
		},
		/** Who has to sign in again finds their words with what they share. */
		keepWords() {
			const { app, share } = store.getState();
			// If another share has replaced the params meanwhile, the identity differs, and its
			// text isn't overwritten with the words of this one.
			const isTakenAway = share.params === given.current && app.root !== RootEnum.ROOT_SHARE_EXTENSION;
			if (isTakenAway && !isSent.current && !isInApp)
				store.dispatch(shareSetParams({ ...given.current, text: words(), isWritten: false }));
		}
	});
	// Before the guard hears of it.
	useEffect(
		() => navigation.addListener('beforeRemove', ({ data: { action } }) => stable.goes(action.type)),
		[navigation, stable]
	);
	/** Who goes back to the room finds what they have written in its composer. */
	useLeaveGuard(
		() => {
			if (isSent.current) return false;
			if (isInApp) return !isGoingBack.current;
			// `goes` carries only the text along, so descriptions of files count as a loss in
			// either direction, but changed text only when the user isn't going back.
			return content.current().some(({ altText }) => altText) || (!isGoingBack.current && isChanged());
		},
		{ rid: isInApp ? room.rid : undefined, words: () => (isInApp && isChanged() ? words() : '') }
	);

	const quotedIds = () => {
		const { action } = quotes.getState();
		return action?.kind === 'quote' ? action.messageIds : [];
	};

	async function send(): Promise<void> {
		if (isSent.current) return;
		const all = content.current();
		// Of three files with one refused, two go on. With all refused nothing is sent, while a
		// message without files passes the check below.
		const fit = all.filter(({ canUpload }) => canUpload);
		tellRefused(all);
		if (all.length && !fit.length) return;
		// Set before the first `await`, so a second press during the confirmation or the upload
		// ends at the check above.
		isSent.current = true;
		dismissKeyboard();
		try {
			const isMeant = await confirmOpenWriting(room.rid, workspace);
			const unsent = isMeant ? await sendNow({ files: fit, text, messageIds: quotedIds() }) : all;
			// `isMeant` is needed here too: when a message without files isn't confirmed, `unsent`
			// is empty, and its length alone would pass for success.
			isSent.current = unsent.length === 0 && isMeant;
			if (unsent.length && isMeant) content.show(unsent, unsent[0]?.path);
		} catch (error) {
			isSent.current = false;
			tellFailure(error);
		}
	}

	// As long as the composer still has its text.
	useLayoutEffect(() => stable.keepWords, [stable]);
	// Comes after the guard, so that a removal prevented there arrives with `defaultPrevented` set
	// and the composer gets nothing while the screen stays open.
	useEffect(
		() => navigation.addListener('beforeRemove', ({ defaultPrevented }) => void (defaultPrevented || stable.leave())),
		[navigation, stable]
	);
	useEffect(() => onRoomGone(stable.losesRoom), [stable]);

	// The header offers sending only for text alone; once there are files, it has no such button.
	const hasSendButton = canWrite && !files.length;
	useLayoutEffect(() => {
		navigation.setOptions({
			headerTitle: () => <ShareHeader room={room} tmid={tmid} />,
			headerLeft: isInApp ? () => <HeaderButton.CloseModal testID='share-view-close' /> : undefined,
			headerRight: hasSendButton
				? () => (
						<HeaderButton.Container>
							<HeaderButton.Item title={i18n.t('Send')} onPress={stable.send} testID='share-view-send' />
						</HeaderButton.Container>
					)
				: undefined
		});
		// The screen outlasts a room that is gone.
		return () => navigation.setOptions({ headerRight: undefined });
	}, [navigation, room, tmid, isInApp, hasSendButton, stable]);

	return {
		...content,
		tmid,
		quotes,
		send: stable.send,
		// Stands after the spread and so replaces the function of the same name from `content`,
		// adding the quotes the composer had lent.
		fillComposer() {
			content.fillComposer();
			if (begun.selectedMessages.length) quotes.getState().actions.setQuoteMessageIds(begun.selectedMessages);
		}
	};
}
