import type { EditRequest } from '@/containers/room/RoomContext';
import { Review } from '@/helpers/review';
import { events, logEvent } from '@/lib/log';
import { editMessage } from '@/services/messages/sending/changeMessage';
import { sendMessage } from '@/services/messages/sending/sendMessage';
import type { RoomScreen } from '../useRoomScreen';
import type { RoomHandlers } from './RoomHandlers';

/** Sending and editing, and what else the composer asks of the screen. */
export function useWriting({
	workspace,
	params: { rid, tmid },
	list,
	composer,
	actionStore,
	closeEmojiAndAction,
	forgetLastSeen
}: RoomScreen): RoomHandlers {
	const { actions } = actionStore.getState();

	function send(text = '', tshow?: boolean): void {
		logEvent(events.ROOM_SEND_MESSAGE);
		void sendMessage(rid, text, tmid, workspace.user, tshow, workspace).then(() => {
			forgetLastSeen();
			Review.pushPositiveEvent();
		});
		// There it shows, whatever part of the room was being read.
		list.current?.jumpToBottom();
	}

	return {
		closeEmojiAndAction,
		onSendMessage(text?: string, tshow?: boolean): void {
			send(text, tshow);
			actions.clear();
		},

		/** What the user is writing meanwhile stays, with its quotes. */
		onAnswerButtonPress: send,

		editCancel: actions.clear,

		/** Rejects when the workspace refuses the edit. */
		editRequest(message: EditRequest): Promise<unknown> {
			actions.clear();
			return editMessage(message, workspace);
		},

		onRemoveQuoteMessage: actions.removeQuote,

		setQuotesAndText(text: string, messageIds: readonly string[]): void {
			actions.setQuoteMessageIds(messageIds);
			composer.current?.setInput(text);
		},

		getText: () => composer.current?.getText()
	};
}
