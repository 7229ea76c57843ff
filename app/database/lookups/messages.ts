import { activeDatabase } from '../manager';
import type { Message } from '../models/workspace/Message';
import type { Thread } from '../models/workspace/Thread';
import type { ThreadMessage } from '../models/workspace/ThreadMessage';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '../tables';
import { findOrNull } from './findOrNull';

/**
 * The message with this id. Whoever works inside a thread gives the thread's id as well and gets the thread's copy of a
 * reply when there is one.
 */
export async function getMessageById(
	id?: string | null,
	threadId?: string | null,
	database = activeDatabase()
): Promise<Message | ThreadMessage | null> {
	if (!id) return null;
	const reply = threadId ? await getThreadMessageById(id, database) : null;
	return reply ?? findOrNull(database.get(MESSAGES_TABLE), id);
}

export async function getThreadMessageById(id: string, database = activeDatabase()): Promise<ThreadMessage | null> {
	return findOrNull(database.get(THREAD_MESSAGES_TABLE), id);
}

export async function getThreadById(id: string, database = activeDatabase()): Promise<Thread | null> {
	return findOrNull(database.get(THREADS_TABLE), id);
}
