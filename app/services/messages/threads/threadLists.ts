/** Keeps the threads that this device has of a room in step with the workspace's list of them. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { rowsById } from '@/database/rowsById';
import { THREADS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { getSyncThreadsList, getThreadsList } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { getServerAdjustedDate } from '../../session/serverClock';
import { noteDeleted } from '../deletedMessages';
import { type ListedMessage, listMessages } from '../listedMessages';
import { prepareThreads } from '../prepareMessages';
import { keepDraftWithoutRow } from '../sending/drafts';

export const THREADS_PAGE = 50;

interface ThreadsPage {
	readonly rid: string;
	readonly offset: number;
	/** Only threads that begin with it. */
	readonly text?: string;
}

/**
 * Stores the threads from this place on, the latest reply first. Pages that the device has whole are passed over: nothing
 * would change on the screen, and nobody would ask for the next one.
 */
export async function loadThreads({ rid, offset, text }: ThreadsPage, workspace: ConnectedWorkspace) {
	const items: ListedMessage[] = [];
	for (;;) {
		const syncedAt = await getServerAdjustedDate(workspace.server);
		const place = { rid, count: THREADS_PAGE, offset: offset + items.length, text };
		const { success, threads = [], count = threads.length, total } = await getThreadsList(place, workspace);
		if (!success) throw new Error('The threads did not come');
		const page = await listMessages(threads);
		items.push(...page);
		// Before the list's top and what a search finds there may be threads that the device has never had.
		const isTop = !place.offset && !text;
		const hasNew = await storeThreads(workspace, { rid, update: page, syncedAt: isTop ? syncedAt : null });
		const isLast = count < THREADS_PAGE || !page.length;
		if (isLast || hasNew) return { items, total, isLast };
	}
}

/** Stores what has changed since the last time. */
export async function syncThreads(rid: string, since: Date, workspace: ConnectedWorkspace): Promise<void> {
	const syncedAt = await getServerAdjustedDate(workspace.server);
	const { success, threads } = await getSyncThreadsList({ rid, updatedSince: since.toISOString() }, workspace);
	if (!success || !threads) throw new Error('The changed threads did not come');
	const update = await listMessages(threads.update);
	await storeThreads(workspace, { rid, update, remove: threads.remove, syncedAt, isSync: true });
}

interface ThreadChanges {
	readonly rid: string;
	readonly update: readonly ListedMessage[];
	readonly remove?: readonly { readonly _id: string }[];
	/** Null leaves it at the time of the sync before. */
	readonly syncedAt: Date | null;
	/** All that has changed until then is here. A page tells only of its own threads. */
	readonly isSync?: boolean;
}

/** Whether the device had one of them not yet. Those of a room to which the user doesn't belong aren't stored. */
async function storeThreads(
	{ database }: ConnectedWorkspace,
	{ rid, update, remove = [], syncedAt, isSync = false }: ThreadChanges
): Promise<boolean> {
	const table = database.get(THREADS_TABLE);
	const removedIds = remove.map(({ _id }) => _id);
	noteDeleted(database, removedIds);
	return writeChanges(database, async () => {
		const room = await getSubscriptionByRoomId(rid, database);
		const known = await rowsById(
			table,
			update.map(({ _id }) => _id)
		);
		const removed = await rowsById(table, removedIds);
		const prepare = await prepareThreads(database, { rid, update });
		return changes => {
			if (!room) return true;
			prepare(changes);
			for (const row of removed.values()) {
				keepDraftWithoutRow(row, database);
				changes.delete(row);
			}
			if (syncedAt && (isSync || !room.lastThreadSync)) {
				changes.update(room, () => {
					room.lastThreadSync = syncedAt;
				});
			}
			return known.size < update.length;
		};
	});
}
