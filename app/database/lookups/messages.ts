import type { Message } from '../models/workspace/Message';
import type { Thread } from '../models/workspace/Thread';
import type { ThreadMessage } from '../models/workspace/ThreadMessage';
import { rowsWhereOneOf } from '../rowsById';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '../tables';
import type { WorkspaceDatabase } from '../workspaceDatabase';
import { findOrNull } from './findOrNull';

/**
 * The message with this id. Whoever works inside a thread gives the thread's id as well and gets the thread's copy of a
 * reply when there is one.
 */
export async function getMessageById(
	id: string | null | undefined,
	threadId: string | null | undefined,
	database: WorkspaceDatabase
): Promise<Message | ThreadMessage | null> {
	if (!id) return null;
	const reply = threadId ? await getThreadMessageById(id, database) : null;
	return reply ?? findOrNull(database.get(MESSAGES_TABLE), id);
}

/** The same, also when a reply is stored with its thread alone, whichever that is. */
export const findMessage = async (
	id: string,
	database: WorkspaceDatabase,
	threadId?: string
): Promise<Message | ThreadMessage | null> =>
	(await getMessageById(id, threadId, database)) ?? getThreadMessageById(id, database);

/** All copies: those of the rooms, of the lists of threads and of the threads themselves. */
export async function copiesOf(
	ids: Iterable<string>,
	database: WorkspaceDatabase
): Promise<(Message | Thread | ThreadMessage)[]> {
	const copies = await Promise.all([
		rowsWhereOneOf(database.get(MESSAGES_TABLE), 'id', ids),
		rowsWhereOneOf(database.get(THREADS_TABLE), 'id', ids),
		rowsWhereOneOf(database.get(THREAD_MESSAGES_TABLE), 'id', ids)
	]);
	return copies.flat();
}

export async function getThreadMessageById(id: string, database: WorkspaceDatabase): Promise<ThreadMessage | null> {
	return findOrNull(database.get(THREAD_MESSAGES_TABLE), id);
}

export async function getThreadById(id: string, database: WorkspaceDatabase): Promise<Thread | null> {
	return findOrNull(database.get(THREADS_TABLE), id);
}
