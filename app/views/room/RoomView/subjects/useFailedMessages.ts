/*
 * Looks up the stored message behind a pressed row and offers to resend or delete it. The sheet
 * opens through the screen's closing of the emoji keyboard and actions.
 */
import type { MessageItem } from '@/containers/message/messageItem';
import { getMessageById } from '@/database/lookups/messages';
import { activeDatabase } from '@/database/manager';
import log from '@/lib/log';
import type { RoomScreen } from '../useRoomScreen';
import { showMessageErrorActions } from './failedMessages';
import type { RoomHandlers } from './RoomHandlers';

/** Leads from a message that couldn't be sent to what can be done about it. */
export function useFailedMessages({ params: { tmid }, closeEmojiAndAction }: RoomScreen): RoomHandlers {
	async function show({ id }: MessageItem): Promise<void> {
		const message = await getMessageById(id, tmid, activeDatabase());
		// The message may be gone from the database by now; then nothing opens and nothing is
		// closed.
		if (message) closeEmojiAndAction(() => showMessageErrorActions(message, tmid));
	}
	return { errorActionsShow: message => void show(message).catch(log) };
}
