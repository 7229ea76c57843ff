/** Brings the rooms of the database in step with what a workspace says has changed, in a single write. */
import type { Model } from '@nozbe/watermelondb';
import { columnValues, copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { prepareChange, prepareRow } from '@/database/prepareRow';
import { rowsById, rowsWhereOneOf } from '@/database/rowsById';
import { MESSAGES_TABLE, ROOMS_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { store } from '@/store/holder';
import { prepareMessage } from '../messages/prepareMessages';
import { receiveMessages } from '../messages/updateMessages';
import { type MergedSubscription, mergeSubscriptionsRooms, type ReceivedRoom } from './subscriptionMerge';

interface RoomChanges {
	readonly subscriptions: readonly ServerSubscription[];
	readonly rooms: readonly ServerRoom[];
	/** The server's own ids of subscriptions that have ended. */
	readonly removed?: readonly string[];
	/** The workspace tells of a change as it happens, and a room may arrive before the user's subscription to it. */
	readonly isLive?: boolean;
}

/** Resolves with the ids of the rooms that are gone. */
export async function storeRoomChanges(
	database: WorkspaceDatabase,
	{ subscriptions, rooms: sent, removed = [], isLive = false }: RoomChanges
): Promise<string[]> {
	const rooms = await receiveRooms(sent);
	const table = database.get(SUBSCRIPTIONS_TABLE);
	const rids = [...subscriptions.map(({ rid }) => rid), ...rooms.map(({ _id }) => _id)];

	// Everything is looked up inside the write: another one may just have created some of the rows.
	return database.write(async () => {
		const rows = await rowsById(table, rids);
		const early = await rowsById(
			database.get(ROOMS_TABLE),
			rids.filter(rid => !rows.has(rid))
		);
		const earlyRooms = [...early.values()].map(row => ({ ...columnValues(row), _id: row.id }));
		// Of two rooms with the same id the later one counts.
		const merged = mergeSubscriptionsRooms(subscriptions, [...earlyRooms, ...rooms], rows);
		const kept = new Set(merged.map(({ rid }) => rid));

		const changes: Model[] = merged.flatMap(record => {
			const row = rows.get(record.rid);
			if (row) return prepareChange(row, () => fill(row, record));
			return prepareRow(table, record.rid, created => {
				copyFields(created, record);
				if (isLive) created.roomUpdatedAt = new Date();
			});
		});
		// A user who has left a room and come back has a new subscription to it.
		const ended = (await rowsWhereOneOf(table, '_id', removed)).filter(({ id }) => !kept.has(id));
		const merges = [...early.values()].filter(({ id }) => kept.has(id));
		changes.push(...[...ended, ...merges].map(row => row.prepareDestroyPermanently()));
		changes.push(...(await prepareLastMessages(database, merged)));
		if (isLive) {
			for (const room of rooms.filter(({ _id }) => !kept.has(_id))) {
				const row = early.get(room._id);
				if (row) changes.push(...prepareChange(row, () => copyFields(row, room)));
				else changes.push(prepareRow(database.get(ROOMS_TABLE), room._id, created => copyFields(created, room)));
			}
		}
		if (changes.length) await database.batch(changes);
		return ended.map(({ id }) => id);
	});
}

async function receiveRooms(rooms: readonly ServerRoom[]): Promise<ReceivedRoom[]> {
	const received = await receiveMessages(rooms.flatMap(({ lastMessage }) => lastMessage ?? []));
	const messages = new Map(received.map(message => [message._id, message]));
	return rooms.map(room => ({ ...room, lastMessage: room.lastMessage && messages.get(room.lastMessage._id) }));
}

function fill(row: Subscription, record: MergedSubscription): void {
	const isAnnounced = Boolean(record.announcement) && record.announcement !== row.announcement;
	copyFields(row, record);
	if (isAnnounced) row.bannerClosed = false;
}

/** The open room follows its messages by itself. */
async function prepareLastMessages(
	database: WorkspaceDatabase,
	merged: readonly MergedSubscription[]
): Promise<Model[]> {
	const table = database.get(MESSAGES_TABLE);
	const { subscribedRoom } = store.getState().room;
	const messages = new Map(
		merged.flatMap(({ rid, lastMessage }) =>
			rid !== subscribedRoom && lastMessage?._id && lastMessage.rid ? [[lastMessage._id, lastMessage]] : []
		)
	);
	const rows = await rowsById(table, messages.keys());
	return [...messages.values()].flatMap(message =>
		prepareMessage(table, message, { rid: message.rid, row: rows.get(message._id) })
	);
}
