import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import { MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { writtenMessages } from './outbox';

/**
 * Only this device knows the message. The thread in which it was found, if any, loses the reply, and its place in the list
 * of threads with the last one.
 */
export async function deleteFailedMessage(message: Message | ThreadMessage, tmid?: string): Promise<void> {
	const { database } = connectedWorkspace();
	const messages = database.get(MESSAGES_TABLE);
	await writeChanges(database, async () => {
		const inRoom = tmid ? await findOrNull(messages, message.id) : null;
		const head = tmid ? await findOrNull(messages, tmid) : null;
		const thread = tmid ? await findOrNull(database.get(THREADS_TABLE), tmid) : null;
		return changes => {
			changes.delete(message);
			if (inRoom) changes.delete(inRoom);
			if (!head) return;
			const replies = (head.tcount ?? 0) - 1;
			changes.update(head, () => copyFields(head, replies > 0 ? { tcount: replies } : { tcount: null, tlm: null }));
			if (thread && replies <= 0) changes.delete(thread);
		};
	});
	await writtenMessages.forgetWhenStored(database, { _id: message.id });
}
