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
	threadId?: string | null
): Promise<Message | ThreadMessage | null> {
	if (!id) return null;
	const reply = threadId ? await getThreadMessageById(id) : null;
	return reply ?? findOrNull(activeDatabase().get(MESSAGES_TABLE), id);
}

export async function getThreadMessageById(id: string): Promise<ThreadMessage | null> {
	return findOrNull(activeDatabase().get(THREAD_MESSAGES_TABLE), id);
}

export async function getThreadById(id: string): Promise<Thread | null> {
	return findOrNull(activeDatabase().get(THREADS_TABLE), id);
}
