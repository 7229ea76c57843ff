/** Fills the database with what was written in a room before, page by page, as the room's screen asks for it. */
import * as v from 'valibot';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Message } from '@/database/models/workspace/Message';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { hiddenSystemMessages } from '@/helpers/rooms';
import { timeOf } from '@/lib/time';
import { checkMessages, type ServerMessage } from '@/server/calls/messages';
import { replyWith } from '@/server/calls/reply';
import { roomTypeToApiType } from '@/server/calls/roomTypes';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { roomHistoryUiLoaderPop, roomHistoryUiLoaderPush } from '@/store/actions/room';
import { store } from '@/store/holder';
import { countWrittenAt, loadNextMessages } from './chunks';
import { type ChangeTime, snapshotServerTimestamps, updateLastOpen } from './lastOpen';
import { generateLoadMoreId, MessageTypeLoad } from './loaderRows';
import { knownMessages, storeRun } from './storeRun';

const PAGE_SIZE = 50;
/** A room may hold thousands of system messages that it doesn't show. */
const MOST_REQUESTS = 10;

const historyPage = replyWith({ messages: v.optional(v.array(v.unknown())) });

type LoaderItem = Pick<Message, 't' | 'ts'>;

interface RoomHistory {
	readonly rid: string;
	readonly t: string;
}

/** Closes the gap for which a loader row stands, as far as one page reaches. */
export async function getMoreMessages(
	{ rid, t, loaderItem }: RoomHistory & { readonly loaderItem: LoaderItem },
	workspace: ConnectedWorkspace
): Promise<void> {
	// The row lies 1 ms beside the last message before the gap. Others may have been written in the same millisecond as that.
	const time = loaderItem.ts.getTime();
	switch (loaderItem.t) {
		case MessageTypeLoad.MORE:
		case MessageTypeLoad.PREVIOUS_CHUNK:
			return loadMessagesForRoom({ rid, t, latest: new Date(time + 1) }, workspace);
		case MessageTypeLoad.NEXT_CHUNK:
			return loadNextMessages({ rid, ts: new Date(time - 1) }, workspace);
	}
}

interface HistoryPages extends RoomHistory {
	readonly latest?: Date;
	readonly signal?: AbortSignal;
	/** What is stored stays, behind a gap: somebody may be reading there. */
	readonly keepsOlder?: boolean;
}

/** Loads what was written up to `latest`, or the newest messages of a room that is opened for the first time. */
export async function loadMessagesForRoom(
	{ rid, t, latest, signal, keepsOlder = false }: HistoryPages,
	workspace: ConnectedWorkspace
): Promise<void> {
	const path = roomTypeToApiType(t);
	if (!path) return;
	const { database, get } = workspace;
	const known = await knownMessages(database, rid);
	const collected = new Map<string, ServerMessage>();
	const oldestCollected = () => [...collected.values()].at(-1);
	const storeCollected = (isComplete = false) =>
		storeRun(database, {
			rid,
			messages: [...collected.values()].reverse(),
			known,
			isFirst: !latest && !keepsOlder,
			from: isComplete ? Number.NEGATIVE_INFINITY : timeOf(oldestCollected()),
			to: latest?.getTime() ?? Number.POSITIVE_INFINITY,
			olderLoader: isComplete ? undefined : MessageTypeLoad.MORE
		});

	let loaderId: string | undefined;
	try {
		const isHidden = await findHiddenTypes(workspace, rid);
		let before = latest;
		/** How many messages of the time at which a page begins are there already. The page brings them again. */
		let repeated = latest ? await countWrittenAt(database, rid, latest) : 0;
		let visible = 0;
		let isComplete = false;
		for (let requests = 0; requests < MOST_REQUESTS && visible < PAGE_SIZE && !isComplete; requests++) {
			const count = PAGE_SIZE + repeated;
			const query = { roomId: rid, showThreadMessages: false, count };
			const until = before && { latest: before.toISOString(), inclusive: true };
			const { success, messages: sent = [] } = await get(`${path}.history`, { ...query, ...until }, historyPage, {
				signal
			});
			if (!success) break;
			const messages = checkMessages(sent, `${path}.history`).filter(({ _id }) => !collected.has(_id));
			for (const message of messages) collected.set(message._id, message);
			visible += messages.filter(message => !message.tmid && !isHidden(message.t)).length;
			isComplete = sent.length < count;
			const oldest = messages.at(-1);
			if (!oldest || isComplete || visible >= PAGE_SIZE) continue;

			before = new Date(timeOf(oldest));
			repeated = [...collected.values()].filter(message => timeOf(message) === timeOf(oldest)).length;
			if (!latest && !loaderId) {
				// The user sees these few while the others are on their way.
				await storeCollected();
				loaderId = generateLoadMoreId(oldest._id);
				store.dispatch(roomHistoryUiLoaderPush({ loaderId }));
			}
		}
		if (collected.size || isComplete) await storeCollected(isComplete);
		if (latest) return;

		await updateLastOpen(
			rid,
			collected.size ? snapshotServerTimestamps([...collected.values()]) : [await joining(database, rid)],
			workspace
		);
	} finally {
		if (loaderId) store.dispatch(roomHistoryUiLoaderPop({ loaderId }));
	}
}

/** An empty room is known from then on. */
async function joining(database: WorkspaceDatabase, rid: string): Promise<ChangeTime> {
	const room = await getSubscriptionByRoomId(rid, database);
	return { _updatedAt: room?.ts };
}

async function findHiddenTypes(
	{ database, settings }: ConnectedWorkspace,
	rid: string
): Promise<(t?: string) => boolean> {
	const room = await getSubscriptionByRoomId(rid, database);
	const hidden = hiddenSystemMessages(room, settings.Hide_System_Messages);
	return (t = '') => hidden.includes(t);
}
