/**
 * Of rooms that nobody has opened for long, only the newest messages stay on the device: every room's messages are stored
 * as they come, and the browser holds all of them in memory. Whoever opens such a room finds the others behind a loader
 * row, as in a room that was never loaded any further.
 */
import { Q } from '@nozbe/watermelondb';
import { MESSAGES_TABLE, ROOM_COLUMNS, SUBSCRIPTIONS_TABLE, THREAD_MESSAGES_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { toTime } from '@/lib/time';
import { whenIdle } from '@/platform/whenIdle';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { store } from '@/store/holder';
import { createInRoom } from '../createInRoom';
import { buildMessage } from '../normalizeMessage';
import { messagesStatus } from '../status';
import { findGaps } from './gaps';
import { isLoaderType, loaderBeside, MessageTypeLoad } from './loaderRows';

const LONG_AGO = 14 * 24 * 60 * 60_000;
/** A room is cleared only once it has clearly more than will stay. */
const MOST = 600;
const KEPT = 300;

/** In a database of a million rows, a browser takes 2 ms for each that goes, and draws nothing meanwhile. */
const AT_ONCE = 25;
const PAUSE = 300;

/** Once after each login is enough. */
const cleared = new WeakSet<ConnectedWorkspace>();

export async function clearOldMessages(workspace: ConnectedWorkspace): Promise<void> {
	if (cleared.has(workspace)) return;
	cleared.add(workspace);
	const rooms = await workspace.database.get(SUBSCRIPTIONS_TABLE).query().fetch();
	const limit = Date.now() - LONG_AGO;
	for (const { rid, lastOpen, ls: lastRead } of rooms) {
		if (Math.max(toTime(lastOpen), toTime(lastRead)) > limit) continue;
		await pause(workspace);
		const count = await workspace.database.get(MESSAGES_TABLE).query(Q.where('rid', rid)).fetchCount();
		if (count > MOST) await clearRoom(workspace, rid);
	}
}

/** Never ends once the user has left the workspace. */
const pause = (workspace: ConnectedWorkspace): Promise<void> =>
	new Promise(resolve => {
		workspace.later(PAUSE, () => whenIdle(resolve));
	});

async function clearRoom(workspace: ConnectedWorkspace, rid: string): Promise<void> {
	const end = await markEnd(workspace, rid);
	if (!end) return;
	// From the newest on: what is left then always lies behind the mark, down to a loader row of its own.
	while (await clearSome(workspace, MESSAGES_TABLE, { rid, end })) await pause(workspace);
	// A thread loads all its replies when it is opened.
	while (await clearSome(workspace, THREAD_MESSAGES_TABLE, { rid, end })) await pause(workspace);
}

const isInUse = (rid: string): boolean => store.getState().room.subscribedRoom === rid;

/** Puts a loader row below the messages that stay. Resolves with its time. */
function markEnd({ database }: ConnectedWorkspace, rid: string): Promise<number | undefined> {
	const table = database.get(MESSAGES_TABLE);
	return writeChanges(database, async () => {
		const newest = await table.query(Q.where('rid', rid), Q.sortBy('ts', Q.desc), Q.take(KEPT)).fetch();
		const oldest = newest.findLast(({ t }) => !isLoaderType(t));
		const gaps = await findGaps(database, rid);
		return changes => {
			if (!oldest || isInUse(rid)) return undefined;
			const time = oldest.ts.getTime();
			const type = gaps.isLoadedFromAbove(time) ? MessageTypeLoad.PREVIOUS_CHUNK : MessageTypeLoad.MORE;
			const loader = buildMessage(loaderBeside({ _id: oldest.id, rid, msg: oldest.msg, ts: oldest.ts }, type));
			// A message that came without its neighbours has a gap below it anyway.
			if (gaps.isLoaded(time) && !gaps.loaders.some(({ id }) => id === loader._id)) {
				createInRoom(changes, table, rid, { id: loader._id, fields: loader });
			}
			return time - 1;
		};
	});
}

/** Whether there may be more. What the workspace hasn't got stays. */
function clearSome(
	{ database }: ConnectedWorkspace,
	table: typeof MESSAGES_TABLE | typeof THREAD_MESSAGES_TABLE,
	{ rid, end }: { readonly rid: string; readonly end: number }
): Promise<boolean> {
	return writeChanges(database, async () => {
		const isOld = [Q.where(ROOM_COLUMNS[table], rid), Q.where('ts', Q.lt(end)), Q.where('status', messagesStatus.SENT)];
		const rows = await database
			.get(table)
			.query(...isOld, Q.sortBy('ts', Q.desc), Q.take(AT_ONCE))
			.fetch();
		return changes => {
			if (isInUse(rid)) return false;
			for (const row of rows) changes.delete(row);
			return rows.length === AT_ONCE;
		};
	});
}
