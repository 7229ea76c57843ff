/** Brings a room that was loaded before up to date: what was written, edited or deleted in it since then. */
import * as v from 'valibot';
import { findOrNull } from '@/database/lookups/findOrNull';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { compareServerVersion } from '@/lib/compareServerVersion';
import log, { sxDiag } from '@/lib/log';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { identified, serverMessage } from '@/server/messages';
import { replyWith } from '@/server/reply';
import { store } from '@/store/holder';
import { type ChangeTime, snapshotServerTimestamps, updateLastOpen } from './lastOpen';
import { updateMessages } from './updateMessages';

const syncReply = replyWith({
	result: v.looseObject({
		updated: v.optional(v.array(serverMessage)),
		deleted: v.optional(v.array(identified)),
		cursor: v.optional(v.looseObject({ next: v.optional(v.string()) }))
	})
});

interface CatchUp {
	readonly workspace: ConnectedWorkspace;
	readonly rid: string;
	readonly untilEnd: boolean;
	readonly serverTimestamps: readonly ChangeTime[];
	/** Where the next page of either list begins. A list without one is at its end. */
	readonly updatedNext?: string | null;
	readonly deletedNext?: string | null;
}

const PAGE_SIZE = 50;

/**
 * The two lists come in answers of their own, and the later one may tell of a change that came after a deletion which the
 * other one was too early for. And one of the workspace's machines may be behind the others. So the changes of the last
 * minute are asked for once more.
 */
const OVERLAP = 60_000;

/** Resolves once the first changes are stored, while the others follow by themselves, or else once all of them are. */
export async function loadMissedMessages(
	{ rid, untilEnd = false }: { readonly rid: string; readonly untilEnd?: boolean },
	workspace = connectedWorkspace()
): Promise<void> {
	const { version } = store.getState().server;
	const room = await findOrNull(workspace.database.get(SUBSCRIPTIONS_TABLE), rid);
	// A room that was never loaded begins with its history.
	if (!room?.lastOpen) return;
	const start = room.lastOpen.getTime() - OVERLAP;
	if (compareServerVersion(version, 'greaterThanOrEqualTo', '7.1.0')) {
		await loadPages({
			workspace,
			rid,
			untilEnd,
			serverTimestamps: [],
			updatedNext: `${start}_`,
			deletedNext: `${start}_`
		});
	} else {
		await loadAtOnce(workspace, rid, new Date(start));
	}
}

/** A page of both lists, which go on independently of each other. */
async function loadPages(catchUp: CatchUp): Promise<void> {
	const { workspace, rid, untilEnd, updatedNext, deletedNext } = catchUp;
	const load = async (type: 'UPDATED' | 'DELETED', next: string | null | undefined) => {
		if (!next) return undefined;
		const query = { roomId: rid, next, count: PAGE_SIZE, type };
		return (await workspace.get('chat.syncMessages', query, syncReply)).result;
	};
	const [updates, deletions] = await Promise.all([load('UPDATED', updatedNext), load('DELETED', deletedNext)]);
	const { updated = [], cursor } = updates ?? {};
	const { deleted = [], cursor: deletedCursor } = deletions ?? {};
	sxDiag('syncMsg', `${rid}: ${updated.length} updated, ${deleted.length} deleted`);
	await updateMessages({ rid, update: updated, remove: deleted }, workspace.database);

	const serverTimestamps = [...catchUp.serverTimestamps, ...snapshotServerTimestamps(updated)];
	const next = { updatedNext: cursor?.next, deletedNext: deletedCursor?.next };
	if (next.updatedNext || next.deletedNext) {
		const following = loadPages({ ...catchUp, serverTimestamps, ...next });
		if (untilEnd) await following;
		else following.catch(log);
		return;
	}
	// Only now is nothing missing up to that time. If a page fails, the next catch-up begins where this one did.
	await updateLastOpen(rid, serverTimestamps, workspace);
}

/** Workspaces before 7.1.0 send everything in one answer. */
async function loadAtOnce(workspace: ConnectedWorkspace, rid: string, start: Date): Promise<void> {
	const { get, database } = workspace;
	const query = { roomId: rid, lastUpdate: start.toISOString() };
	const { updated = [], deleted = [] } = (await get('chat.syncMessages', query, syncReply)).result;
	await updateMessages({ rid, update: updated, remove: deleted }, database);
	await updateLastOpen(rid, snapshotServerTimestamps(updated), workspace);
}
