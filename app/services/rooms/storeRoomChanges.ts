/** Brings the rooms of the database in step with what a workspace says has changed, in a single write. */
import { columnValues, copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { rowsById, rowsWhereOneOf } from '@/database/rowsById';
import { MESSAGES_TABLE, ROOMS_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { type Preparation, writeChanges } from '@/database/writeChanges';
import { Encryption } from '@/encryption/Encryption';
import { getRoomTitle } from '@/helpers/rooms';
import type { ServerRoom, ServerSubscription } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { buildMessage } from '../messages/normalizeMessage';
import { storeMessage } from '../messages/prepareMessages';
import { prepareLoss } from './prepareLoss';
import { type MergedSubscription, mergeSubscriptionsRooms, type ReceivedRoom } from './subscriptionMerge';

/** What a workspace answers when it is asked for the user's rooms. */
export interface RoomList {
	readonly subscriptions: readonly ServerSubscription[];
	readonly rooms: readonly ServerRoom[];
	/** The server's own ids of subscriptions that have ended. */
	readonly removed?: readonly string[];
}

export interface RoomChanges extends RoomList {
	/** The workspace tells of a change as it happens, and a room may arrive before the user's subscription to it. */
	readonly isLive?: boolean;
}

/** A room that the user isn't in any more. */
export interface LostRoom {
	readonly rid: string;
	readonly name: string;
	/** One with a customer. */
	readonly isChat: boolean;
}

export const lostRoomOf = (row: Subscription): LostRoom => ({
	rid: row.rid,
	name: getRoomTitle(row),
	isChat: row.t === SubscriptionType.OMNICHANNEL
});

/** Resolves with the rooms that are gone. */
export async function storeRoomChanges(
	workspace: ConnectedWorkspace,
	{ subscriptions, rooms: sent, removed = [], isLive = false }: RoomChanges
): Promise<LostRoom[]> {
	const { database } = workspace;
	const rooms = await receiveRooms(sent);
	const table = database.get(SUBSCRIPTIONS_TABLE);
	const rids = [...subscriptions.map(({ rid }) => rid), ...rooms.map(({ _id }) => _id)];

	const ended = await writeChanges(database, async () => {
		const rows = await rowsById(table, rids);
		const early = await rowsById(
			database.get(ROOMS_TABLE),
			rids.filter(rid => !rows.has(rid))
		);
		const earlyRooms = [...early.values()].map(row => ({ ...columnValues(row), _id: row.id }));
		// Of two rooms with the same id the later one counts.
		const merged = mergeSubscriptionsRooms(subscriptions, [...earlyRooms, ...rooms], rows, workspace);
		const kept = new Set(merged.map(({ rid }) => rid));

		// A user who has left a room and come back has a new subscription to it.
		const left = (await rowsWhereOneOf(table, '_id', removed)).filter(({ id }) => !kept.has(id));
		const lost = left.map(lostRoomOf);
		const losses = await Promise.all(left.map(row => prepareLoss(row, database)));
		const prepareMessages = await prepareLastMessages(database, merged);

		return changes => {
			for (const record of merged) {
				const row = rows.get(record.rid);
				if (row) changes.update(row, () => fill(row, record));
				else {
					changes.create(table, record.rid, created => {
						copyFields(created, record);
						if (isLive) created.roomUpdatedAt = new Date();
					});
				}
			}
			for (const lose of losses) lose(changes);
			for (const row of early.values()) if (kept.has(row.id)) changes.delete(row);
			prepareMessages(changes);
			// They wait for the user's subscription to them.
			for (const room of isLive ? rooms : []) {
				if (kept.has(room._id)) continue;
				const row = early.get(room._id);
				if (row) changes.update(row, () => copyFields(row, room));
				else changes.create(database.get(ROOMS_TABLE), room._id, created => copyFields(created, room));
			}
			return lost;
		};
	});
	for (const { rid } of ended) Encryption.stopRoom(rid);
	// A room's key may just have come.
	void Encryption.takeUpRooms(rids, database);
	return ended;
}

async function receiveRooms(rooms: readonly ServerRoom[]): Promise<readonly ReceivedRoom[]> {
	return Encryption.decryptSubscriptions(
		rooms.map(room => ({ ...room, rid: room._id, lastMessage: room.lastMessage && buildMessage(room.lastMessage) }))
	);
}

function fill(row: Subscription, record: MergedSubscription): void {
	const isAnnounced = Boolean(record.announcement) && record.announcement !== row.announcement;
	const { oldRoomKeys: known } = row;
	copyFields(row, record);
	const { oldRoomKeys: received } = record;
	// Whoever hands out a new key sends along those that they have. The others may be with this device alone.
	const others = known?.filter(old => !received?.some(({ e2eKeyId }) => e2eKeyId === old.e2eKeyId));
	if (received && others?.length) row.oldRoomKeys = [...others, ...received];
	if (isAnnounced) row.bannerClosed = false;
}

/** The open room follows its messages by itself. */
async function prepareLastMessages(
	database: WorkspaceDatabase,
	merged: readonly MergedSubscription[]
): Promise<Preparation> {
	const table = database.get(MESSAGES_TABLE);
	const { subscribedRoom } = store.getState().room;
	const messages = new Map(
		merged.flatMap(({ rid, lastMessage }) =>
			rid !== subscribedRoom && lastMessage?._id && lastMessage.rid ? [[lastMessage._id, lastMessage]] : []
		)
	);
	const rows = await rowsById(table, messages.keys());
	return changes => {
		for (const message of messages.values()) {
			storeMessage(changes, table, message, { rid: message.rid, row: rows.get(message._id) });
		}
	};
}
