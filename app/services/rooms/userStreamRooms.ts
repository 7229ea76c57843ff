import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { rowsById } from '@/database/rowsById';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import { Encryption } from '@/encryption/Encryption';
import { toldRooms } from '@/encryption/encryptedRooms';
import log from '@/lib/log';
import { toTime } from '@/lib/time';
import { nextTurn } from '@/lib/waits/nextTurn';
import { retryDelay } from '@/lib/waits/retryDelay';
import { whenIdle } from '@/platform/whenIdle';
import { getRoomInfo, type ServerRoom, type ServerSubscription } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isNotFound } from '@/store/callFailure';
import { SubscriptionType } from '@/store/enums';
import { noteReading } from '../messages/reading/keepUnseen';
import { isBeingRead, NOTHING_UNREAD, unseenSince } from '../messages/reading/readMessages';
import { forgetBegun } from '../messages/sending/begun';
import type { Dated } from '../workspace/updatedSince';
import { announceRemoval } from './announceRemoval';
import { announceIfRead } from './inAppNotification';
import { prepareLoss } from './prepareLoss';
import { inPortions } from './roomListPortions';
import { type LostRoom, lostRoomOf, type RoomChanges, type RoomList, storeRoomChanges } from './storeRoomChanges';
import { tellUndelivered } from './undelivered';

/** A message changes its room and everybody's subscription to it, in two events shortly after one another. */
const COLLECTING_TIME = 500;

/** The latest that the workspace has told, by the rooms' ids. */
interface Told {
	readonly subscriptions: Map<string, ServerSubscription>;
	readonly rooms: Map<string, ServerRoom>;
	/** Subscriptions that have ended, by their own ids. */
	readonly ended: Set<string>;
}

interface FetchedRooms extends RoomList {
	/** The ids of the rooms that were stored when a list of all rooms was asked for: what it doesn't name is gone. */
	readonly replaced: readonly string[];
}

/** Collects the changes of the user's rooms and stores the latest state of each, all in one write. */
export class UserStreamRooms {
	/** The rooms that the user has lost. Of one that they have joined again, the new subscription is stored afterwards. */
	private lost = new Set<string>();
	private subscriptions = new Map<string, ServerSubscription>();
	private rooms = new Map<string, ServerRoom>();
	/** Since a list of rooms was last asked for. The list may be older than that. */
	private told: Told = { subscriptions: new Map(), rooms: new Map(), ended: new Set() };
	private timer?: ReturnType<typeof setTimeout>;
	/** What is to be stored next waits for this. */
	private stored = Promise.resolve();
	private isStopped = false;

	/** To be called when the list that is on its way is stored. */
	private noteInStep?: () => void;

	constructor(readonly workspace: ConnectedWorkspace) {}

	changeSubscription(subscription: ServerSubscription): void {
		this.subscriptions.set(subscription.rid, subscription);
		this.told.subscriptions.set(subscription.rid, subscription);
		this.storeSoon();
		noteReading(subscription, this.workspace);
		announceIfRead(subscription, this.workspace.server, unseenSince(subscription.rid, this.workspace));
	}

	changeRoom(room: ServerRoom): void {
		// What is written next may not wait for the database to know of it.
		toldRooms(this.workspace).tell([room]);
		this.rooms.set(room._id, room);
		this.told.rooms.set(room._id, room);
		this.storeSoon();
	}

	/** The user has left the room, was removed from it, or it exists no more. */
	remove({ _id, rid }: Pick<ServerSubscription, '_id' | 'rid'>): void {
		// What is still to be stored would bring the room back.
		for (const kept of [this.subscriptions, this.rooms, this.told.subscriptions, this.told.rooms]) kept.delete(rid);
		this.told.ended.add(_id);
		this.lost.add(rid);
		this.store();
	}

	/** Call it before a list of rooms is asked for. */
	expectList(): void {
		this.told = { subscriptions: new Map(this.subscriptions), rooms: new Map(this.rooms), ended: new Set() };
		this.noteInStep = toldRooms(this.workspace).expectAll();
	}

	/**
	 * Changes go on being stored while the list is on its way and while it is stored, so of each room the newer state counts.
	 */
	async storeList({ replaced, ...list }: FetchedRooms): Promise<void> {
		const { noteInStep, told } = this;
		for (const portion of inPortions(list)) {
			await this.storePortion(portion, told);
			await nextTurn();
		}
		// Either of the two answers shows that the user still has the room, should the other one lack a part.
		const named = new Set([...list.subscriptions.map(({ rid }) => rid), ...list.rooms.map(({ _id }) => _id)]);
		for (const rid of replaced) if (!named.has(rid)) await this.inTurn(told, () => this.forgetUntold(rid));
		noteInStep?.();
	}

	/** The user may have joined the room again since the list was asked for. */
	private async forgetUntold(rid: string): Promise<void> {
		if (!this.told.subscriptions.has(rid)) await this.forget(rid);
	}

	private storePortion({ subscriptions, rooms, removed }: RoomList, told: Told): Promise<void> {
		return this.inTurn(told, () => {
			const joined = subscriptions.filter(({ _id }) => !this.told.ended.has(_id));
			const latest = joined.map(one => newer(one, one.rid, this.told.subscriptions, this.subscriptions));
			for (const one of latest) announceIfRead(one, this.workspace.server);
			return this.storeChanges({
				subscriptions: latest,
				rooms: rooms.map(one => newer(one, one._id, this.told.rooms, this.rooms)),
				removed
			});
		});
	}

	/** For a list. Once the next one is asked for, nobody notes any more what is newer than this one, so its rest is left out. */
	private inTurn<Result>(told: Told, work: () => Promise<Result>): Promise<Result> {
		const storing = this.stored.then(() => {
			if (this.isStopped || this.told !== told) throw new Error('Aborted');
			return work();
		});
		this.stored = storing.then(
			() => {},
			() => {}
		);
		return storing;
	}

	/** What is not stored by now comes with the next fetch of all rooms. */
	stop(): void {
		this.isStopped = true;
		clearTimeout(this.timer);
	}

	private storeSoon(): void {
		this.timer ??= setTimeout(() => {
			this.timer = undefined;
			whenIdle(() => this.store());
		}, COLLECTING_TIME);
	}

	private store(): void {
		this.stored = this.stored.then(() => this.storeCollected()).catch(log);
	}

	private async storeCollected(): Promise<void> {
		const { lost, subscriptions, rooms } = this;
		if (this.isStopped || !(lost.size || subscriptions.size || rooms.size)) return;
		this.lost = new Set();
		this.subscriptions = new Map();
		this.rooms = new Map();
		for (const rid of lost) await this.forget(rid).catch(log);
		await this.storeChanges({
			subscriptions: [...subscriptions.values()].map(one =>
				isBeingRead(one.rid, this.workspace) ? { ...one, ...NOTHING_UNREAD } : one
			),
			rooms: [...rooms.values()].filter(room => subscriptions.has(room._id) || !isOnHold(room)),
			isLive: true
		});
	}

	private async storeChanges(changes: RoomChanges): Promise<void> {
		const { database } = this.workspace;
		const told = new Set(changes.rooms.map(({ _id }) => _id));
		const alone = changes.subscriptions.flatMap(({ rid }) => (told.has(rid) ? [] : rid));
		const known = await rowsById(database.get(SUBSCRIPTIONS_TABLE), alone);
		for (const lost of await storeRoomChanges(this.workspace, changes)) this.tellLoss(lost);
		void this.fetchRooms(alone.filter(rid => !known.has(rid)));
	}

	/**
	 * Of a room that the device hasn't had, as one that was hidden, the subscription alone tells neither what it is about nor
	 * who may write there.
	 */
	private async fetchRooms(rids: readonly string[], retry = retryDelay()): Promise<void> {
		const missed: string[] = [];
		for (const rid of rids) {
			if (this.isStopped) return;
			try {
				const { room } = await getRoomInfo(rid, this.workspace);
				if (room && !this.isStopped) this.changeRoom(room);
			} catch (error) {
				// Whoever may not know the room is told so each time.
				if (!isNotFound(error)) missed.push(rid);
			}
		}
		// No later sync would bring a room that doesn't change.
		if (missed.length) this.workspace.later(retry, () => this.fetchRooms(missed, retryDelay(retry)));
	}

	private async forget(rid: string): Promise<void> {
		const { database } = this.workspace;
		let lost: LostRoom = { rid, name: '', isChat: false };
		await writeChanges(database, async () => {
			const row = await getSubscriptionByRoomId(rid, database);
			if (row) lost = lostRoomOf(row);
			return row ? prepareLoss(row, database) : () => {};
		});
		Encryption.stopRoom(rid);
		this.tellLoss(lost);
	}

	private tellLoss(lost: LostRoom): void {
		tellUndelivered(lost, this.workspace).catch(log);
		announceRemoval(lost.rid);
		forgetBegun(this.workspace.server, lost.rid);
	}
}

/** A listed record, or what has been told of the same room when that is newer. Otherwise that needn't be stored any more. */
function newer<Fetched extends Dated>(
	listed: Fetched,
	rid: string,
	told: ReadonlyMap<string, Fetched>,
	unstored: Map<string, Fetched>
): Fetched {
	const other = told.get(rid);
	if (other && toTime(other._updatedAt) >= toTime(listed._updatedAt)) return other;
	unstored.delete(rid);
	return listed;
}

/** A customer's chat that waits for the customer. The workspace shows it again by a change of the subscription. */
const isOnHold = ({ t, onHold, waitingResponse }: ServerRoom): boolean =>
	t === SubscriptionType.OMNICHANNEL && Boolean(onHold && waitingResponse);
