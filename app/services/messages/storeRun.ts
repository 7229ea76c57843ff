/**
 * A room's stored history consists of runs of consecutive messages with a loader row at each gap between them. Beside
 * them lie single messages that came without their neighbours, such as the last message of a room that was never opened.
 */
import { type Model, Q } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { ServerMessage } from '@/server/messages';
import { type LoaderType, loaderBeside, MESSAGE_TYPE_ANY_LOAD, MessageTypeLoad } from './loaderRows';
import { buildMessage } from './normalizeMessage';
import { prepareMessages } from './prepareMessages';
import { timeOf } from './time';
import { receiveMessages } from './updateMessages';

export interface Run {
	readonly rid: string;
	/** Consecutive ones, oldest first. */
	readonly messages: readonly ServerMessage[];
	/** Between these times, in milliseconds, nothing is missing any more. Infinity is where the history ends. */
	readonly from: number;
	readonly to: number;
	/** Which loader rows are to lead on from the two ends. */
	readonly olderLoader?: LoaderType;
	readonly newerLoader?: LoaderType;
}

/** Resolves with the messages and the loader rows at their ends, oldest first. */
export async function storeRun(database: WorkspaceDatabase, run: Run): Promise<ServerMessage[]> {
	const { rid, messages, from, to, olderLoader, newerLoader } = run;
	const received = await receiveMessages(messages);
	return database.write(async () => {
		const gaps = await findGaps(database, rid);
		const oldest = messages[0];
		const newest = messages.at(-1);
		const before =
			olderLoader && oldest && !gaps.isLoadedFromAbove(timeOf(oldest)) ? [loaderBeside(oldest, olderLoader)] : [];
		const after = newerLoader && newest && !gaps.isLoaded(timeOf(newest)) ? [loaderBeside(newest, newerLoader)] : [];
		const loaders = [...before, ...after].map(buildMessage);

		const kept = new Set(loaders.map(({ _id }) => _id));
		const closed = gaps.loaders.filter(({ id, ts }) => ts.getTime() >= from && ts.getTime() <= to && !kept.has(id));
		const changes: Model[] = await prepareMessages(database, {
			rid,
			update: [...received, ...loaders],
			remove: closed.map(({ id }) => ({ _id: id }))
		});
		if (changes.length) await database.batch(changes);
		return [...before, ...messages, ...after];
	});
}

/** Tells from the loader rows which messages belong to a run: to be stored isn't enough. */
async function findGaps(database: WorkspaceDatabase, rid: string) {
	const [loaders, room] = await Promise.all([
		database
			.get(MESSAGES_TABLE)
			.query(Q.where('rid', rid), Q.where('t', Q.oneOf([...MESSAGE_TYPE_ANY_LOAD])), Q.sortBy('ts'))
			.fetch(),
		findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid)
	]);
	const above = (time: number) => loaders.find(({ ts }) => ts.getTime() > time);
	const below = (time: number) => loaders.findLast(({ ts }) => ts.getTime() < time);
	const isLoadedFromAbove = (time: number) => above(time)?.t === MessageTypeLoad.NEXT_CHUNK;
	return {
		loaders,
		/** The newest run has no loader row above it, so whoever comes from there can't know that it has reached it. */
		isLoadedFromAbove,
		isLoaded: (time: number) =>
			above(time) ? isLoadedFromAbove(time) : Boolean(room?.lastOpen) && below(time)?.t !== MessageTypeLoad.NEXT_CHUNK
	};
}
