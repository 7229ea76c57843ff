import { findOrNull } from '@/database/lookups/findOrNull';
import { getThreadById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { copyFields } from '@/database/models/columns';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import { createInRoom } from './createInRoom';
import type { WrittenMessage } from './sending/outbox';
import { messagesStatus } from './status';

/** Writes the message into its room, a reply into its thread too, and whatever changes with that, in one go. */
export function storeNewMessage(
	database: WorkspaceDatabase,
	{ _id, rid, msg, tmid, tshow, ts, u }: WrittenMessage
): Promise<void> {
	const messages = database.get(MESSAGES_TABLE);
	return writeChanges(database, async () => {
		const thread = tmid ? await getThreadById(tmid, database) : null;
		const parent = tmid ? await findOrNull(messages, tmid) : null;
		const room = await getSubscriptionByRoomId(rid, database);

		const now = new Date(ts);
		const written = {
			msg,
			ts: now,
			_updatedAt: now,
			status: messagesStatus.TEMP,
			u,
			// The text is stored as it was written, so there is nothing to decrypt.
			...(room?.encrypted && { t: E2E_MESSAGE_TYPE, e2e: E2E_STATUS.DONE })
		};
		return changes => {
			if (parent) {
				const { tcount } = parent;
				changes.update(parent, () => copyFields(parent, { tlm: now, ...(tcount && { tcount: tcount + 1 }) }));
			}
			if (parent && !thread) {
				const { id, msg: text, ts, u, attachments } = parent;
				const head = { ...written, tmid: id, msg: text, ts, u, attachments, status: messagesStatus.SENT };
				createInRoom(changes, database.get(THREADS_TABLE), rid, { id, fields: head });
			}
			if (tmid) {
				const fields = { ...written, rid: tmid };
				createInRoom(changes, database.get(THREAD_MESSAGES_TABLE), rid, { id: _id, fields });
			}
			const tmsg = (parent ?? thread)?.msg;
			createInRoom(changes, messages, rid, { id: _id, fields: { ...written, tmid, tmsg, tshow } });
			// Any other text is still being written: this message may press a bot's button, or answer a notification.
			const wasDrafted = !!room?.draftMessage && msg.includes(room.draftMessage);
			if (wasDrafted && !tmid) changes.update(room, () => copyFields(room, { draftMessage: null }));
		};
	});
}
