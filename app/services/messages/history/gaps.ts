import { Q } from '@nozbe/watermelondb';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { MESSAGE_TYPE_ANY_LOAD, MessageTypeLoad } from './loaderRows';

/** Tells from the loader rows which messages belong to a run: being stored isn't enough. */
export async function findGaps(database: WorkspaceDatabase, rid: string) {
	const [loaders, room] = await Promise.all([
		database
			.get(MESSAGES_TABLE)
			.query(Q.where('rid', rid), Q.where('t', Q.oneOf([...MESSAGE_TYPE_ANY_LOAD])), Q.sortBy('ts'))
			.fetch(),
		getSubscriptionByRoomId(rid, database)
	]);
	// A loader row lies 1 ms beside a loaded message, and what was written in that millisecond lies beyond it, in the gap.
	const isOlder = (t: string | null | undefined) => t !== MessageTypeLoad.NEXT_CHUNK;
	const above = (time: number) => loaders.find(({ t, ts }) => ts.getTime() > time - (isOlder(t) ? 1 : 0));
	const below = (time: number) => loaders.findLast(({ t, ts }) => ts.getTime() < time + (isOlder(t) ? 0 : 1));
	const isLoadedFromAbove = (time: number) => above(time)?.t === MessageTypeLoad.NEXT_CHUNK;
	return {
		loaders,
		/** The newest run has no loader row above it, so whoever comes from there can't know that it has reached it. */
		isLoadedFromAbove,
		/** What was written then comes with the history, as soon as somebody asks for it. */
		isMissing: (time: number) => above(time) !== undefined && !isLoadedFromAbove(time),
		isLoaded: (time: number) =>
			above(time) ? isLoadedFromAbove(time) : Boolean(room?.lastOpen) && below(time)?.t !== MessageTypeLoad.NEXT_CHUNK
	};
}
