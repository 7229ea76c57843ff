import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import type { MessageComposerHandle } from '@/containers/MessageComposer';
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
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { onRoomGone } from '@/services/rooms/announceRemoval';
import { shareSetParams } from '@/store/actions/share';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import type { KnownRoom } from '@/views/roomInfo/params';
import { ShareHeader } from './ShareHeader';
import { useSend } from './useSend';
import { useUploadCheck } from './useUploadCheck';

export type Sharing = ReturnType<typeof useSharing>;

const BACK: readonly string[] = ['GO_BACK', 'POP'];

/** The files with a caption for each, or the text alone, until they are sent. */
export function useSharing(room: KnownRoom, canWrite: boolean) {
	const { tmid, attachments, text: shared = '', startShareView, finishShareView } = useAppRoute<'ShareView'>().params;
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const check = useUploadCheck(room);
	const composer = useRef<MessageComposerHandle>(null);
	const isSent = useRef(false);
	const [begun] = useState(() => startShareView?.() ?? { text: shared, selectedMessages: [] });
	const given = useRef(store.getState().share.params);
	const [quotes] = useState(() => createMessageActionStore(null));
	const [text, setText] = useState(begun.text);
	// The text would stay behind with a file that can't be sent.
	const [first] = useState(() => attachments.find(file => check(file).canUpload) ?? attachments[0]);
	const [files, setFiles] = useState<readonly ComposerAttachment[]>(() =>
		attachments.map(file => (file === first ? { ...file, description: begun.text } : file))
	);
	const [shownPath, setShownPath] = useState(first?.path);
	const checked = files.map(check);
	const sendNow = useSend({ room, tmid });

	const captionOf = (list: readonly ComposerAttachment[], path?: string) =>
		list.find(file => file.path === path)?.description ?? '';

	/** The composer alone knows what has been written to the file that is shown. */
	function withCaption(): readonly ComposerAttachment[] {
		const description = composer.current?.getText();
		return description === undefined
			? files
			: files.map(file => (file.path === shownPath ? { ...file, description } : file));
	}

	const update = (path: string | undefined, changes: Partial<ComposerAttachment>) =>
		setFiles(known => known.map(file => (file.path === path ? { ...file, ...changes } : file)));

	const words = () =>
		(files.length ? withCaption().map(({ description }) => description) : [text]).filter(Boolean).join('\n\n');

	function show(list: readonly ComposerAttachment[], path?: string): void {
		setFiles(list);
		setShownPath(path);
		composer.current?.setInput(captionOf(list, path));
	}

	function remove(path: string): void {
		const all = withCaption();
		const rest = all.filter(file => file.path !== path);
		const place = all.findIndex(file => file.path === path);
		const next = path === shownPath ? (rest[place] ?? rest[place - 1])?.path : shownPath;
		if (!rest.length) setText(captionOf(all, path) || text);
		show(rest, next);
	}

	function isChanged(): boolean {
		if (!files.length) return text !== begun.text;
		const given = (path: string) => (path === first?.path ? begun.text : '');
		return withCaption().some(({ path, description = '' }) => description !== given(path));
	}

	const isInApp = Boolean(finishShareView);
	/** Whoever chooses another room takes their words along. */
	const isGoingBack = useRef(false);
	const takeWordsAlong = useEffectEvent(() => {
		if (isSent.current || !isChanged()) return;
		given.current = { ...given.current, text: words(), isWritten: true };
		store.dispatch(shareSetParams(given.current));
	});
	// Before the guard hears of it.
	useEffect(() => {
		return navigation.addListener('beforeRemove', ({ data: { action } }) => {
			isGoingBack.current = BACK.includes(action.type);
			if (isGoingBack.current && !isInApp) takeWordsAlong();
		});
	}, [navigation, isInApp]);
	/** Who goes back to the room finds what they have written in its composer. */
	useLeaveGuard(
		() => {
			if (isSent.current) return false;
			if (isInApp) return !isGoingBack.current;
			return withCaption().some(({ altText }) => altText) || (!isGoingBack.current && isChanged());
		},
		{ rid: isInApp ? room.rid : undefined }
	);

	const quotedIds = () => {
		const { action } = quotes.getState();
		return action?.kind === 'quote' ? action.messageIds : [];
	};

	async function send(): Promise<void> {
		if (isSent.current) return;
		const all = withCaption().map(check);
		const fit = all.filter(({ canUpload }) => canUpload);
		tellRefused(all);
		if (all.length && !fit.length) return;
		isSent.current = true;
		dismissKeyboard();
		try {
			const isMeant = await confirmOpenWriting(room.rid, workspace);
			const unsent = isMeant ? await sendNow({ files: fit, text, messageIds: quotedIds() }) : all;
			isSent.current = unsent.length === 0 && isMeant;
			if (unsent.length && isMeant) show(unsent, unsent[0]?.path);
		} catch (error) {
			isSent.current = false;
			tellFailure(error);
		}
	}

	const stable = useStableHandlers({
		send: () => void send(),
		/** The room's composer gets back what it has lent. */
		leave() {
			if (isSent.current || !finishShareView) return;
			finishShareView({ text: composer.current?.getText() ?? text, selectedMessages: quotedIds() });
			for (const { path } of attachments) forgetFile(path).catch(log);
		},
		/** A room of the app tells of it by itself, and has the text. */
		losesRoom(rid: string) {
			if (rid !== room.rid || isSent.current || finishShareView) return;
			tellUnsentText(words(), i18n.t('Room_not_found'));
		},
		/** The composer goes: nobody can write in the room at the moment, or the user has just taken out the last file. */
		keepCaption: () => update(shownPath, { description: captionOf(withCaption(), shownPath) }),
		/** Who has to sign in again finds their words with what they share. */
		keepWords() {
			const { app, share } = store.getState();
			const isTakenAway = share.params === given.current && app.root !== RootEnum.ROOT_SHARE_EXTENSION;
			if (isTakenAway && !isSent.current && !finishShareView)
				store.dispatch(shareSetParams({ ...given.current, text: words(), isWritten: false }));
		}
	});
	// As long as the composer still has its text.
	useLayoutEffect(() => stable.keepWords, [stable]);
	useEffect(
		() => navigation.addListener('beforeRemove', ({ defaultPrevented }) => void (defaultPrevented || stable.leave())),
		[navigation, stable]
	);
	useEffect(() => onRoomGone(stable.losesRoom), [stable]);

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
		tmid,
		composer,
		quotes,
		text,
		setText,
		files: checked,
		/** The file that is shown. */
		selected: checked.find(({ path }) => path === shownPath),
		select: (path: string) => show(withCaption(), path),
		remove,
		update,
		send: stable.send,
		keepCaption: stable.keepCaption,
		fillComposer() {
			composer.current?.setInput(captionOf(files, shownPath));
			if (begun.selectedMessages.length) quotes.getState().actions.setQuoteMessageIds(begun.selectedMessages);
		}
	};
}
