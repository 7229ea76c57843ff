/*
 * Fetches a thread's replies for storing, and finds the name that a reply in the room shows for
 * its thread. The name comes from the stored thread row if there is one, otherwise from the first
 * message, which is fetched once for all who ask meanwhile and then stored as the thread's row.
 */
import { findOrNull } from '@/database/lookups/findOrNull';
import { MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import log from '@/lib/log';
import { checkMessages } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { createInRoom } from '../createInRoom';
import { getSingleMessage } from '../lookups';
import type { NormalizedMessage } from '../normalizeMessage';
import { prepareReplies } from '../prepareMessages';
import { receiveMessages } from '../updateMessages';
import { makeThreadName } from './makeThreadName';

/** Stores all replies of a thread. */
export async function loadThreadMessages(
	{ tmid, rid }: { readonly tmid: string; readonly rid: string },
	workspace: ConnectedWorkspace
): Promise<readonly NormalizedMessage[] | undefined> {
	const { database } = workspace;
	const sent = await workspace.methodCallWrapper('getThreadMessages', { tmid });
	const messages = Array.isArray(sent) ? checkMessages(sent, 'getThreadMessages') : [];
	if (!messages.length) return undefined;

	// Messages without a `tmid`, such as the thread's first one, are no replies. If nothing else
	// came, the result is an empty array, not undefined.
	const replies = await receiveMessages(messages.filter(message => message.tmid));
	try {
		await writeChanges(database, () => prepareReplies(database, { rid, update: replies }));
	} catch (error) {
		// The caller still gets the replies when they couldn't be stored.
		log(error);
	}
	return replies;
}

/** What the room shows above a reply: how its thread begins. Never rejects. */
export async function getThreadName(
	rid: string,
	tmid: string,
	messageId: string,
	workspace: ConnectedWorkspace
): Promise<string | undefined> {
	try {
		const { database } = workspace;
		const messages = database.get(MESSAGES_TABLE);
		const threads = database.get(THREADS_TABLE);
		const stored = await findOrNull(threads, tmid);
		const fetched = stored ? undefined : await fetchFirstMessage(tmid, workspace);
		const name = makeThreadName(stored ?? fetched ?? {});
		// A fetched thread goes on to the write even if the reply has its name already, because
		// its row may have to be created.
		if (stored && (await findOrNull(messages, messageId))?.tmsg === name) return name;

		await writeChanges(database, async () => {
			const message = await findOrNull(messages, messageId);
			// Looked up again inside the write: replies that shared one fetch all arrive with the
			// same message, and a row that another has created by then must not be created twice.
			const isNew = !(await findOrNull(threads, tmid));
			return changes => {
				if (message && name) {
					changes.update(message, () => {
						message.tmsg = name;
					});
				}
				if (fetched && isNew) createInRoom(changes, threads, rid, { id: tmid, fields: fetched });
			};
		});
		return name;
	} catch (error) {
		log(error);
		return undefined;
	}
}

/** By thread. */
const fetchingFrom = keptFor(() => new Map<string, Promise<NormalizedMessage | undefined>>());

/** Many replies of one thread ask at the same time. */
function fetchFirstMessage(tmid: string, workspace: ConnectedWorkspace): Promise<NormalizedMessage | undefined> {
	const fetching = fetchingFrom(workspace);
	const running = fetching.get(tmid);
	if (running) return running;
	// The entry goes once the fetch settles, also after a failure, so the next to ask tries anew.
	const fetched = workspace
		.aside(() => getSingleMessage(tmid, workspace))
		.then(async message => (await receiveMessages([message]))[0])
		.finally(() => fetching.delete(tmid));
	// Set before anything is awaited, so a second call in the same turn finds it.
	fetching.set(tmid, fetched);
	return fetched;
}
