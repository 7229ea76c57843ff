/**
 * A room's stored history consists of runs of consecutive messages with a loader row at each gap between them. Beside
 * them lie single messages that came without their neighbours, such as the last message of a room that was never opened.
 */
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { timeOf } from '@/lib/time';
import type { ServerMessage } from '@/server/messages';
import { findGaps } from './gaps';
import { type LoaderType, loaderBeside } from './loaderRows';
import { buildMessage } from './normalizeMessage';
import { prepareMessages } from './prepareMessages';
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
	return writeChanges(database, async () => {
		const gaps = await findGaps(database, rid);
		const oldest = messages[0];
		const newest = messages.at(-1);
		const before =
			olderLoader && oldest && !gaps.isLoadedFromAbove(timeOf(oldest)) ? [loaderBeside(oldest, olderLoader)] : [];
		const after = newerLoader && newest && !gaps.isLoaded(timeOf(newest)) ? [loaderBeside(newest, newerLoader)] : [];
		const loaders = [...before, ...after].map(buildMessage);

		const kept = new Set(loaders.map(({ _id }) => _id));
		const closed = gaps.loaders.filter(({ id, ts }) => ts.getTime() >= from && ts.getTime() <= to && !kept.has(id));
		const prepare = await prepareMessages(database, {
			rid,
			update: [...received, ...loaders],
			remove: closed.map(({ id }) => ({ _id: id }))
		});
		return changes => {
			prepare(changes);
			return [...before, ...messages, ...after];
		};
	});
}
