/** Brings the rooms of the database in step with what a workspace says has changed, in a single write. */
import type { Model } from '@nozbe/watermelondb';
import { columnValues, copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { prepareRow } from '@/database/prepareRow';
import { rowsById, rowsWhereOneOf } from '@/database/rowsById';
import { MESSAGES_TABLE, ROOMS_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { store } from '@/store/holder';
import { messagesStatus } from './messagesPending';
import { type MergedSubscription, mergeSubscriptionsRooms } from './subscriptionMerge';

export interface RoomChanges {
	readonly subscriptions: readonly ServerSubscription[];
	readonly rooms: readonly ServerRoom[];
	/** The server's own ids of subscriptions that have ended. */
	readonly removed?: readonly string[];
	/** The workspace tells of a change as it happens, and a room may arrive before the user's subscription to it. */
	readonly isLive?: boolean;
}

export function storeRoomChanges(database: WorkspaceDatabase, changes: RoomChanges): Promise<void> {
	const { subscriptions, rooms, removed = [], isLive = false } = changes;
	const table = database.get(SUBSCRIPTIONS_TABLE);

	// Everything is looked up inside the write: another one may just have created some of the rows.
	return database.write(async () => {
		const rids = [...subscriptions.map(({ rid }) => rid), ...rooms.map(({ _id }) => _id)];
		const rows = await rowsById(table, rids);
		const early = await rowsById(
			database.get(ROOMS_TABLE),
			rids.filter(rid => !rows.has(rid))
		);
		const earlyRooms = [...early.values()].map(row => ({ ...columnValues(row), _id: row.id }));
		// Of two rooms with the same id the later one counts.
		const merged = mergeSubscriptionsRooms(subscriptions, [...earlyRooms, ...rooms], rows);

		const kept = new Set(merged.map(({ rid }) => rid));
		const ended = await rowsWhereOneOf(table, '_id', removed);
		const batch: Model[] = [
			...merged.map(record => {
				const row = rows.get(record.rid);
				if (row) return row.prepareUpdate(() => fill(row, record));
				return prepareRow(table, record.rid, created => {
					copyFields(created, record);
					if (isLive) created.roomUpdatedAt = new Date();
				});
			}),
			// Who has left a room and come back has a new subscription to it.
			...ended.filter(({ id }) => !kept.has(id)).map(row => row.prepareDestroyPermanently()),
			...[...early.values()].filter(({ id }) => kept.has(id)).map(row => row.prepareDestroyPermanently()),
			...(await prepareLastMessages(database, merged))
		];
		if (isLive) {
			for (const room of rooms.filter(({ _id }) => !kept.has(_id))) {
				const row = early.get(room._id);
				if (row) batch.push(row.prepareUpdate(() => copyFields(row, room)));
				else batch.push(prepareRow(database.get(ROOMS_TABLE), room._id, created => copyFields(created, room)));
			}
		}
		if (batch.length) await database.batch(batch);
	});
}

function fill(row: Subscription, record: MergedSubscription): void {
	const isAnnounced = Boolean(record.announcement) && record.announcement !== row.announcement;
	copyFields(row, record);
	if (isAnnounced) row.bannerClosed = false;
}

/** The open room follows its messages by itself. */
async function prepareLastMessages(database: WorkspaceDatabase, merged: readonly MergedSubscription[]) {
	const table = database.get(MESSAGES_TABLE);
	const { subscribedRoom } = store.getState().room;
	const messages = new Map(
		merged.flatMap(({ rid, lastMessage }) =>
			rid !== subscribedRoom && lastMessage?._id && lastMessage.rid ? [[lastMessage._id, lastMessage]] : []
		)
	);
	const rows = await rowsById(table, messages.keys());
	return [...messages].map(([id, message]) => {
		// An edited message without a parsed text must not keep the old one.
		const sent = { md: null, blocks: null, ...message, status: messagesStatus.SENT };
		const row = rows.get(id);
		if (row) return row.prepareUpdate(() => copyFields(row, sent));
		return prepareRow(table, id, created => {
			created.subscription.id = message.rid;
			copyFields(created, sent);
		});
	});
}
