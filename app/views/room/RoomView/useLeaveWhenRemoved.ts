import { type RefObject, useEffect, useRef } from 'react';
import type { MessageComposerHandle } from '@/containers/MessageComposer';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, isInviteSubscription } from '@/helpers/rooms';
import { copyButton } from '@/helpers/unsentText';
import i18n from '@/i18n';
import log from '@/lib/log';
import { leaveUnlessHeld, unsavedForms } from '@/lib/navigation/leaveGuard';
import {
	NavigationService,
	onScreenLeft,
	ROOM,
	resetStack,
	useAppNavigation
} from '@/lib/navigation/navigationService';
import { alert } from '@/platform/window/alert';
import { useWorkspace } from '@/server/useWorkspace';
import { hasBegun } from '@/services/messages/sending/begun';
import { loadDraftMessage, readQuoteDraft } from '@/services/messages/sending/drafts';
import { describeUnsent } from '@/services/messages/sending/unsent';
import { onRoomGone } from '@/services/rooms/announceRemoval';
import { tellRestOfChat } from '@/services/rooms/undelivered';
import { SubscriptionType } from '@/store/enums';
import type { Room } from './useRoom';

interface Writing {
	readonly rid: string;
	readonly tmid?: string;
	readonly composer: RefObject<MessageComposerHandle | null>;
}

/** They go with their room, and so would what is being written there. */
const openThreads = new Set<Writing>();

/** In milliseconds. The last thing that a composer does is to store its draft. */
const TIME_TO_CLOSE = 2000;

/** The composer may have gone already, and has left its text as a draft then. */
async function textOf({ rid, tmid, composer }: Writing, database: WorkspaceDatabase): Promise<string> {
	const typed = composer.current?.getText();
	if (typed) return typed;
	const draft = await loadDraftMessage(rid, tmid, database);
	return readQuoteDraft(draft)?.msg ?? draft;
}

/**
 * Closes the room when the user has lost it, and tells them why. Its threads and all else that lies above it close with it,
 * except for a call. Who is in another part of the app by then stays there.
 */
export function useLeaveWhenRemoved(
	room: Room,
	composer: RefObject<MessageComposerHandle | null>,
	tmid?: string
): void {
	const workspace = useWorkspace();
	const isMasterDetail = useMasterDetail();
	const navigation = useAppNavigation();
	const stopWaiting = useRef(() => {});
	useEffect(() => () => stopWaiting.current(), []);
	useEffect(() => {
		const { database, server } = workspace;
		if (tmid) {
			const thread = { rid: room.rid, tmid, composer };
			openThreads.add(thread);
			return () => void openThreads.delete(thread);
		}
		const close = () => {
			const stack = navigation.getState();
			resetStack(stack, isMasterDetail ? [{ name: ROOM }] : stack.routes.slice(0, 1));
		};
		const leave = () => {
			// What is being written in a form above the room isn't lost with it. The room closes after the form, then.
			stopWaiting.current = onScreenLeft(leave);
			if (leaveUnlessHeld(NavigationService.closeForms)) leaveUnlessHeld(close);
		};
		return onRoomGone((rid, isOwnWish) => {
			if (rid !== room.rid) return;
			const places = [{ rid, composer }, ...[...openThreads].filter(thread => thread.rid === rid)];
			const isInForm = unsavedForms().length > 0 || hasBegun(server, rid);
			leave();
			// Only now: what was written to a file on a screen of its own has come back with that.
			const writing = Promise.all([describeUnsent(database, rid), ...places.map(place => textOf(place, database))]);
			const name = getRoomTitle(room);
			const isChat = room.t === SubscriptionType.OMNICHANNEL;
			const isReturned = isChat && isOwnWish;
			// Who has turned down an invitation knows.
			if ((isOwnWish && !isReturned) || isInviteSubscription(room)) return;
			void writing.then(texts => {
				const text = texts
					.flat()
					.filter(words => words.trim())
					.join('\n\n');
				if (isChat) workspace.later(TIME_TO_CLOSE, () => tellRestOfChat(rid, name, text, workspace).catch(log));
				const buttons = [{ text: 'OK' }, ...(text ? [copyButton(text)] : [])];
				const options = { cancelable: true };
				// Customers' chats come and go, which is news only for somebody who is busy with one.
				if (!isChat)
					alert(i18n.t('Oops'), i18n.t('You_were_removed_from_channel', { channel: name }), buttons, options);
				else if (text || (isInForm && !isReturned)) {
					const news = [!isReturned && i18n.t('Conversation_left'), text].filter(Boolean);
					alert(name, news.join('\n\n'), buttons, options);
				}
			});
		});
	}, [room, composer, tmid, workspace, isMasterDetail, navigation]);
}
