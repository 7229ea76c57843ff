/** The messages around an old one to which the user has jumped, and those that follow them. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { activeDatabase } from '@/database/manager';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { tsToMs } from '@/i18n/dateLib';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import { timeOf } from '@/lib/time';
import { checkMessages, type ServerMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { MessageTypeLoad } from './loaderRows';
import { knownMessages, storeRun } from './storeRun';

const PAGE_SIZE = 50;

const sentChunk = v.looseObject({
	messages: v.array(v.unknown()),
	moreBefore: v.optional(v.boolean()),
	moreAfter: v.optional(v.boolean())
});

/** Resolves with what is stored now, oldest first: the messages, and a loader row at either end that has a gap. */
export async function loadSurroundingMessages(
	{ messageId, rid }: { readonly messageId: string; readonly rid: string },
	workspace: ConnectedWorkspace
): Promise<ServerMessage[]> {
	const { database } = workspace;
	try {
		const known = await knownMessages(database, rid);
		const chunk = await loadChunk(workspace, 'loadSurroundingMessages', { _id: messageId, rid }, PAGE_SIZE);
		const { messages, moreBefore, moreAfter } = chunk;
		if (!messages.length) return [];
		return await storeRun(database, {
			rid,
			messages,
			known,
			from: moreBefore ? timeOf(messages[0]) : Number.NEGATIVE_INFINITY,
			to: moreAfter ? timeOf(messages.at(-1)) : Number.POSITIVE_INFINITY,
			olderLoader: moreBefore ? MessageTypeLoad.PREVIOUS_CHUNK : undefined,
			newerLoader: moreAfter ? MessageTypeLoad.NEXT_CHUNK : undefined
		});
	} catch (error) {
		log(error);
		throw error;
	}
}

/** Loads what was written from that time on, at which the last message before the gap was written. */
export async function loadNextMessages(
	{ rid, ts }: { readonly rid: string; readonly ts: Date },
	workspace: ConnectedWorkspace
): Promise<void> {
	const { database } = workspace;
	const known = await knownMessages(database, rid);
	// The workspace sends what is later than the time that it is given.
	const before = new Date(ts.getTime() - 1);
	const count = PAGE_SIZE + (await countWrittenAt(database, rid, ts));
	const { messages, size } = await loadChunk(workspace, 'loadNextMessages', rid, before, count);
	const isComplete = size < count;
	await storeRun(database, {
		rid,
		messages,
		known,
		from: ts.getTime(),
		to: isComplete ? Number.POSITIVE_INFINITY : timeOf(messages.at(-1)),
		newerLoader: isComplete ? undefined : MessageTypeLoad.NEXT_CHUNK
	});
}

/**
 * How many stored messages were written in that very millisecond. A page that begins with it brings them once more, as
 * well as those that the page before had no place for.
 */
export const countWrittenAt = (database: WorkspaceDatabase, rid: string, time: Date): Promise<number> =>
	database.get(MESSAGES_TABLE).query(Q.where('rid', rid), Q.where('ts', time.getTime())).fetchCount();

/** Where the stored messages around that time end, in milliseconds, or null when they reach up to the newest one. */
export async function getLocalAnchorTs(rid: string, ts: Date | number | string): Promise<number | null> {
	const [loader] = await activeDatabase()
		.get(MESSAGES_TABLE)
		.query(
			Q.where('rid', rid),
			Q.where('t', MessageTypeLoad.NEXT_CHUNK),
			Q.where('ts', Q.gt(tsToMs(ts))),
			Q.sortBy('ts'),
			Q.take(1)
		)
		.fetch();
	return loader?.ts.getTime() ?? null;
}

async function loadChunk(workspace: ConnectedWorkspace, method: string, ...params: unknown[]) {
	const chunk = checkOrThrow(sentChunk, await workspace.methodCallWrapper(method, ...params), method);
	const messages = [...checkMessages(chunk.messages, method)].sort((one, other) => timeOf(one) - timeOf(other));
	return { ...chunk, messages, size: chunk.messages.length };
}
