/*
 * Brings the composer, threads and jumps of one room together and sorts what they offer into
 * handlers for the composer and for the messages. Threads and jumps get the same cover, and jumps
 * are built on the threads, so the order of these hooks matters. A jump that was asked for on
 * opening waits until its target can be there.
 */
import type { RefObject } from 'react';
import { useDispatch } from 'react-redux';
import type { MessageItem } from '@/containers/message/messageItem';
import { getMessageById } from '@/database/lookups/messages';
import log, { events, logEvent } from '@/lib/log';
import { joinRoom as askToJoin } from '@/server/rooms';
import { replyBroadcast } from '@/store/actions/messages';
import { SubscriptionType } from '@/store/enums';
import { showMessageErrorActions } from './failedMessages';
import type { MessageListHandle } from './MessageList';
import type { OpenRoomParams } from './roomParams';
import { useComposing } from './useComposing';
import { useJump, useRequestedJump } from './useJump';
import { useJumpCover } from './useJumpCover';
import type { Room } from './useRoom';
import { useStableHandlers } from './useStableHandlers';
import { useThreads } from './useThreads';

/**
 * What the hook is given, not what it returns.
 */
interface RoomHandlers {
	readonly params: OpenRoomParams;
	readonly room: Room;
	readonly list: RefObject<MessageListHandle | null>;
	/** All that can be had of the room or the thread for now is there. */
	readonly isComplete: boolean;
	setJoined(joined: boolean): void;
	/**
	 * Takes nothing but null, so the hook can clear the time but not set one.
	 */
	setLastSeen(time: null): void;
}

/** What happens when somebody presses something in the room. */
export function useRoomHandlers({ params, room, list, isComplete, setJoined, setLastSeen }: RoomHandlers) {
	const { rid, tmid } = params;
	const dispatch = useDispatch();
	// Runs once sendMessage has resolved, not at the press.
	const composing = useComposing(params, () => setLastSeen(null));
	const cover = useJumpCover();
	const threads = useThreads(room, params, cover);
	const { jumpToMessage, jumpToMessageByUrl } = useJump(list, params, threads, cover);

	async function joinRoom(): Promise<void> {
		logEvent(events.ROOM_JOIN);
		try {
			await askToJoin(rid, null, room.t ?? '');
			// Reached only when the request succeeds; after a failure the room stays as it was,
			// and the error is logged.
			setJoined(true);
		} catch (error) {
			log(error);
		}
	}

	async function errorActionsShow({ id }: MessageItem): Promise<void> {
		// The message is read anew by its id, and nothing opens if it is gone by then.
		const message = await getMessageById(id, tmid);
		if (message) composing.handleCloseEmoji(() => showMessageErrorActions(message, tmid));
	}

	const forComposer = useStableHandlers({
		editCancel: composing.onEditCancel,
		editRequest: composing.onEditRequest,
		onRemoveQuoteMessage: composing.onRemoveQuoteMessage,
		onSendMessage: composing.handleSendMessage,
		setQuotesAndText: composing.setQuotesAndText,
		getText: composing.getText,
		updateAutocompleteVisible: composing.updateAutocompleteVisible
	});
	const forMessages = useStableHandlers({
		fetchThreadName: threads.fetchThreadName,
		toggleFollowThread: threads.toggleFollowThread,
		// The caller gets no promise to wait for, so a rejection has to be caught here.
		jumpToMessage: (link: string) => void jumpToMessageByUrl(link).catch(log),
		closeEmojiAndAction: composing.handleCloseEmoji,
		onDiscussionPress: threads.onDiscussionPress,
		onThreadPress: threads.onThreadPress,
		// A null sender becomes undefined for the action.
		replyBroadcast: ({ id, u }: MessageItem) => dispatch(replyBroadcast({ id, u: u ?? undefined })),
		errorActionsShow: (message: MessageItem) => void errorActionsShow(message).catch(log),
		onAnswerButtonPress: composing.handleSendMessage
	});
	// These two serve the requested jump below. Without a tmid it may start at once, as !tmid is
	// true; with one it waits for isComplete.
	const forJumps = useStableHandlers({ jumpToMessage, navToThread: threads.navToThread });
	// The replies of a thread come all at once, and only then is there something to jump to.
	useRequestedJump(!tmid || isComplete, cover, forJumps.jumpToMessage, forJumps.navToThread);

	// A room with a join code, or a customer's chat, can't be joined this way.
	const isOpenToAll = !room.joinCodeRequired && room.t !== SubscriptionType.OMNICHANNEL;
	// For the other rooms joinRoom is undefined, so whoever uses it has to check first.
	return { composing, forComposer, forMessages, joinRoom: isOpenToAll ? joinRoom : undefined };
}
