import { findOrNull } from '@/database/lookups/findOrNull';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import log from '@/lib/log';
import { whenIdle } from '@/platform/whenIdle';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { SubscriptionType } from '@/store/enums';
import { announceRemoval } from './announceRemoval';
import { storeRoomChanges } from './storeRoomChanges';

/** A message changes its room and everybody's subscription to it, in two events shortly after one another. */
const COLLECTING_TIME = 500;

/** Collects the changes of the user's rooms and stores the latest state of each, all in one write. */
export class UserStreamRooms {
	/** The rooms that the user has lost. Of one that they have joined again, the new subscription is stored afterwards. */
	private lost = new Set<string>();
	private subscriptions = new Map<string, ServerSubscription>();
	private rooms = new Map<string, ServerRoom>();
	private timer?: ReturnType<typeof setTimeout>;
	/** What is to be stored next waits for this. */
	private stored = Promise.resolve();
	private isStopped = false;

	constructor(private readonly database: WorkspaceDatabase) {}

	changeSubscription(subscription: ServerSubscription): void {
		this.subscriptions.set(subscription.rid, subscription);
		this.storeSoon();
	}

	changeRoom(room: ServerRoom): void {
		this.rooms.set(room._id, room);
		this.storeSoon();
	}

	/** The user has left the room, was removed from it, or it exists no more. */
	remove(rid: string): void {
		// What is still to be stored would bring the room back.
		this.subscriptions.delete(rid);
		this.rooms.delete(rid);
		this.lost.add(rid);
		this.store();
	}

	/** Stores what is collected by now, and nothing more until the returned function is called. */
	hold(): () => void {
		this.store();
		let release = () => {};
		const released = new Promise<void>(resolve => {
			release = resolve;
		});
		this.stored = this.stored.then(() => released);
		return release;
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
		await storeRoomChanges(this.database, {
			subscriptions: [...subscriptions.values()],
			rooms: [...rooms.values()].filter(room => subscriptions.has(room._id) || !isOnHold(room)),
			isLive: true
		});
	}

	private async forget(rid: string): Promise<void> {
		await writeChanges(this.database, async () => {
			const row = await findOrNull(this.database.get(SUBSCRIPTIONS_TABLE), rid);
			const rows = row
				? [
						[row],
						...(await Promise.all([row.messages.fetch(), row.threads.fetch(), row.threadMessages.fetch()]))
					].flat()
				: [];
			return changes => {
				for (const one of rows) changes.delete(one);
			};
		});
		announceRemoval(rid);
	}
}

/** A customer's chat that waits for the customer. The workspace shows it again by a change of the subscription. */
const isOnHold = ({ t, onHold, waitingResponse }: ServerRoom): boolean =>
	t === SubscriptionType.OMNICHANNEL && Boolean(onHold && waitingResponse);
