/** Fills the database with what was written in a room before, page by page, as the room's screen asks for it. */
import { findOrNull } from '@/database/lookups/findOrNull';
import type { Message } from '@/database/models/workspace/Message';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { timeOf } from '@/lib/time';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerMessage } from '@/server/messages';
import type { Reply } from '@/server/reply';
import { roomTypeToApiType } from '@/server/roomTypes';
import { roomHistoryUiLoaderPop, roomHistoryUiLoaderPush } from '@/store/actions/room';
import { store } from '@/store/holder';
import { loadNextMessages } from './chunks';
import { type ChangeTime, snapshotServerTimestamps, updateLastOpen } from './lastOpen';
import { generateLoadMoreId, MessageTypeLoad } from './loaderRows';
import { loadMissedMessages } from './missedMessages';
import { storeRun } from './storeRun';

const PAGE_SIZE = 50;
/** A room may hold thousands of system messages that it doesn't show. */
const MOST_REQUESTS = 10;

type LoaderItem = Pick<Message, 't' | 'ts'>;

interface RoomHistory {
	readonly rid: string;
	readonly t: string;
}

/** Closes the gap for which a loader row stands, as far as one page reaches. */
export async function getMoreMessages({
	rid,
	t,
	loaderItem
}: RoomHistory & { readonly loaderItem: LoaderItem }): Promise<void> {
	// The row lies 1 ms beside the last message before the gap, where another message may lie as well.
	const time = loaderItem.ts.getTime();
	switch (loaderItem.t) {
		case MessageTypeLoad.MORE:
		case MessageTypeLoad.PREVIOUS_CHUNK:
			return loadMessagesForRoom({ rid, t, latest: new Date(time + 1) });
		case MessageTypeLoad.NEXT_CHUNK:
			return loadNextMessages({ rid, ts: new Date(time - 1) });
	}
}

/** Loads what was written before `latest`, or the newest messages of a room that is opened for the first time. */
export async function loadMessagesForRoom({ rid, t, latest }: RoomHistory & { readonly latest?: Date }): Promise<void> {
	const path = roomTypeToApiType(t);
	if (!path) return;
	const { database, get } = connectedWorkspace();
	const collected: ServerMessage[] = [];
	const storeCollected = (isComplete = false) =>
		storeRun(database, {
			rid,
			messages: [...collected].reverse(),
			from: isComplete ? Number.NEGATIVE_INFINITY : timeOf(collected.at(-1)),
			to: latest?.getTime() ?? Number.POSITIVE_INFINITY,
			olderLoader: isComplete ? undefined : MessageTypeLoad.MORE
		});

	let loaderId: string | undefined;
	try {
		const isHidden = await findHiddenTypes(database, rid);
		let before = latest?.toISOString();
		let visible = 0;
		let isComplete = false;
		for (let requests = 0; requests < MOST_REQUESTS && visible < PAGE_SIZE && !isComplete; requests++) {
			const query = { roomId: rid, showThreadMessages: false, count: PAGE_SIZE, ...(before && { latest: before }) };
			const page = await get<Reply & { messages: ServerMessage[] }>(`${path}.history`, query);
			if (!page.success) break;
			const { messages = [] } = page;
			const oldest = messages.at(-1);
			collected.push(...messages);
			visible += messages.filter(message => !message.tmid && !isHidden(message.t)).length;
			isComplete = messages.length < PAGE_SIZE;
			if (!oldest || isComplete || visible >= PAGE_SIZE) continue;

			before = String(oldest.ts);
			if (!latest && !loaderId) {
				// The user sees these few while the others are on their way.
				await storeCollected();
				loaderId = generateLoadMoreId(oldest._id);
				store.dispatch(roomHistoryUiLoaderPush({ loaderId }));
			}
		}
		if (collected.length || isComplete) await storeCollected(isComplete);
		if (latest) return;

		await updateLastOpen(
			rid,
			collected.length ? snapshotServerTimestamps(collected) : [await joining(database, rid)],
			database
		);
		// The room's stream may have begun after the messages were fetched; what came in between is neither here nor there.
		void loadMissedMessages({ rid }).catch(log);
	} catch (error) {
		log(error);
		throw error;
	} finally {
		if (loaderId) store.dispatch(roomHistoryUiLoaderPop({ loaderId }));
	}
}

/** An empty room is known from then on. */
async function joining(database: WorkspaceDatabase, rid: string): Promise<ChangeTime> {
	const room = await findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);
	return { _updatedAt: room?.ts };
}

async function findHiddenTypes(database: WorkspaceDatabase, rid: string): Promise<(t?: string) => boolean> {
	const room = await findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);
	const { Hide_System_Messages: general } = store.getState().settings;
	const hidden = [room?.sysMes, general].find(Array.isArray) ?? [];
	return t => Boolean(t) && hidden.includes(t);
}
