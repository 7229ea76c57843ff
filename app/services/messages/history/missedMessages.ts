/** Brings a room that was loaded before up to date: what was written, edited or deleted in it since then. */
import * as v from 'valibot';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { sxDiag } from '@/lib/log';
import { identified, serverMessage } from '@/server/calls/messages';
import { replyWith } from '@/server/calls/reply';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { BRIEF_PATIENCE } from '@/server/sdk/pauses';
import { toCallFailure } from '@/store/callFailure';
import { latestChange } from '../../workspace/updatedSince';
import { updateMessages } from '../updateMessages';
import { loadMessagesForRoom } from './history';
import { type ChangeTime, updateLastOpen } from './lastOpen';

const syncReply = replyWith({
	result: v.looseObject({
		updated: v.optional(v.array(serverMessage)),
		deleted: v.optional(v.array(identified)),
		cursor: v.optional(v.looseObject({ next: v.optional(v.string()) }))
	})
});

/** How far a catch-up has come. */
interface Progress {
	/** Where it has begun, in milliseconds. */
	readonly start: number;
	/** The page of each list that comes next, or that was the last one: more may have come after that since. */
	readonly next: Record<List, string>;
	latest?: ChangeTime;
}

type List = 'UPDATED' | 'DELETED';

const PAGE_SIZE = 50;

/**
 * The two lists come in answers of their own, and the later one may tell of a change that came after a deletion which the
 * other one was too early for. And one of the workspace's machines may be behind the others. So the changes of the last
 * minute are asked for once more.
 */
const OVERLAP = 60_000;

/** By room. What breaks off goes on from there: begun anew each time, a long way might never end. */
const unfinishedIn = keptFor(() => new Map<string, Progress>());

interface MissedMessages {
	readonly rid: string;
	readonly signal?: AbortSignal;
	/** Some are stored. */
	readonly onPage?: () => void;
}

/**
 * Resolves once nothing is missing. Where that would take too long, the newest messages come from the room's history, and
 * the others as soon as somebody scrolls up to them. A room that was never loaded begins with its history anyway.
 */
export async function loadMissedMessages(missed: MissedMessages, workspace: ConnectedWorkspace): Promise<void> {
	const { rid } = missed;
	const room = await getSubscriptionByRoomId(rid, workspace.database);
	if (!room?.lastOpen) return;
	const start = room.lastOpen.getTime() - OVERLAP;
	try {
		const latest = await (workspace.isAtLeast('7.1.0')
			? loadPages(missed, workspace, start)
			: loadAtOnce(missed, workspace, start));
		if (latest) await updateLastOpen(rid, [latest], workspace);
	} catch (error) {
		if (!(error instanceof TooMuchError) && toCallFailure(error).status !== 429) throw error;
		await loadMessagesForRoom({ rid, t: room.t, signal: missed.signal, keepsOlder: true }, workspace);
	}
	unfinishedIn(workspace).delete(rid);
}

/** Somebody who is back after weeks would see messages come in above the newest one for minutes. */
const MOST_PAGES = 20;

class TooMuchError extends Error {}

/** Resolves with the latest change. The two lists go on independently of each other. */
async function loadPages(
	{ rid, signal, onPage }: MissedMessages,
	workspace: ConnectedWorkspace,
	start: number
): Promise<ChangeTime | undefined> {
	const rooms = unfinishedIn(workspace);
	const known = rooms.get(rid);
	const first = `${start}_`;
	const progress = known?.start === start ? known : { start, next: { UPDATED: first, DELETED: first } };
	rooms.set(rid, progress);

	const load = async (type: List) => {
		const query = { roomId: rid, next: progress.next[type], count: PAGE_SIZE, type };
		return {
			type,
			...(await workspace.get('chat.syncMessages', query, syncReply, { signal, patience: BRIEF_PATIENCE })).result
		};
	};
	let lists: readonly List[] = ['UPDATED', 'DELETED'];
	for (let count = 0; lists.length; count++) {
		if (count >= MOST_PAGES) throw new TooMuchError();
		const pages = await Promise.all(lists.map(load));
		const update = pages.flatMap(({ updated = [] }) => updated);
		const remove = pages.flatMap(({ deleted = [] }) => deleted);
		sxDiag('syncMsg', `${rid}: ${update.length} updated, ${remove.length} deleted`);
		await updateMessages({ rid, update, remove }, workspace.database);
		progress.latest = latestOf([progress.latest, ...update]);
		const following = pages.flatMap(({ type, cursor: { next } = {} }) =>
			next && next !== progress.next[type] ? [{ type, next }] : []
		);
		for (const { type, next } of following) progress.next[type] = next;
		lists = following.map(({ type }) => type);
		onPage?.();
	}
	return progress.latest;
}

/** Workspaces before 7.1.0 send everything in one answer. */
async function loadAtOnce(
	{ rid, signal, onPage }: MissedMessages,
	{ get, database }: ConnectedWorkspace,
	start: number
): Promise<ChangeTime | undefined> {
	const query = { roomId: rid, lastUpdate: new Date(start).toISOString() };
	const { updated = [], deleted = [] } = (
		await get('chat.syncMessages', query, syncReply, { signal, patience: BRIEF_PATIENCE })
	).result;
	await updateMessages({ rid, update: updated, remove: deleted }, database);
	onPage?.();
	return latestOf(updated);
}

function latestOf(changes: readonly (ChangeTime | undefined)[]): ChangeTime | undefined {
	const latest = latestChange(changes.filter(change => change !== undefined));
	return latest ? { _updatedAt: latest } : undefined;
}
