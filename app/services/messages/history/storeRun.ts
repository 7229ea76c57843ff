/**
 * A room's stored history consists of runs of consecutive messages with a loader row at each gap between them. Beside
 * them lie single messages that came without their neighbours, such as the last message of a room that was never opened.
 */
import { Q } from '@nozbe/watermelondb';
import type { Message } from '@/database/models/workspace/Message';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { timeOf } from '@/lib/time';
import type { ServerMessage } from '@/server/calls/messages';
import { buildMessage } from '../normalizeMessage';
import { prepareMessages } from '../prepareMessages';
import { messagesStatus } from '../status';
import { receiveMessages } from '../updateMessages';
import { findGaps } from './gaps';
import { isLoaderType, type LoaderType, loaderBeside, MessageTypeLoad } from './loaderRows';

export interface Run {
	readonly rid: string;
	/** Consecutive ones, oldest first. */
	readonly messages: readonly ServerMessage[];
	/** Between these times, in milliseconds, nothing is missing any more. Infinity is where the history ends. */
	readonly from: number;
	readonly to: number;
	/** What was stored when the workspace was asked. Whatever it didn't send of that between the ends has been deleted. */
	readonly known: ReadonlySet<string>;
	/** The room's history begins anew: what lies before the run goes too, but for what was loaded around old messages. */
	readonly isFirst?: boolean;
	/** Which loader rows are to lead on from the two ends. */
	readonly olderLoader?: LoaderType;
	readonly newerLoader?: LoaderType;
}

/** The room's messages of which the workspace has said that they exist; to be asked for right before a request. */
export async function knownMessages(database: WorkspaceDatabase, rid: string): Promise<ReadonlySet<string>> {
	const delivered = Q.where('status', messagesStatus.SENT);
	return new Set(await database.get(MESSAGES_TABLE).query(Q.where('rid', rid), delivered).fetchIds());
}

/** Resolves with the messages and the loader rows at their ends, oldest first. */
export async function storeRun(database: WorkspaceDatabase, run: Run): Promise<ServerMessage[]> {
	const { rid, messages, from, to, isFirst = false, olderLoader, newerLoader } = run;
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
		const isForgotten = (time: number) => isFirst && time < from && !gaps.isLoadedFromAbove(time);
		const closed = gaps.loaders.filter(({ id, t, ts }) => {
			const time = ts.getTime();
			const isInside = time >= from && time <= to;
			return !kept.has(id) && (isInside || (t === MessageTypeLoad.MORE && isForgotten(time)));
		});
		const deleted = await findDeleted(database, run, isForgotten);
		const prepare = await prepareMessages(database, {
			rid,
			update: [...received, ...loaders],
			remove: [...closed, ...deleted].map(({ id }) => ({ _id: id }))
		});
		return changes => {
			prepare(changes);
			return [...before, ...messages, ...after];
		};
	});
}

/** At the ends themselves other messages of the same millisecond may be missing in the answer. */
async function findDeleted(
	database: WorkspaceDatabase,
	{ rid, messages, from, to, known }: Run,
	isForgotten: (time: number) => boolean
): Promise<Message[]> {
	const sent = new Set(messages.map(({ _id }) => _id));
	const until = Number.isFinite(to) ? [Q.where('ts', Q.lt(to))] : [];
	const stored = await database
		.get(MESSAGES_TABLE)
		.query(Q.where('rid', rid), ...until)
		.fetch();
	return stored.filter(({ id, t, ts, tmid, tshow }) => {
		const time = ts.getTime();
		// A room's history brings only those replies that its threads show there.
		const isExpected = !isLoaderType(t) && (!tmid || tshow);
		return isExpected && known.has(id) && !sent.has(id) && (time > from || isForgotten(time));
	});
}
