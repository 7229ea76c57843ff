import { findOrNull } from '@/database/lookups/findOrNull';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import EventEmitter from '@/lib/EventEmitter';
import log from '@/lib/log';
import { whenIdle } from '@/platform/whenIdle';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { removedRoom } from '@/store/actions/room';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { storeRoomChanges } from './storeRoomChanges';

/** A message changes its room and everybody's subscription to it, in two events shortly after one another. */
const COLLECTING_TIME = 500;

/** Collects the changes of the user's rooms and stores the latest state of each, all in one write. */
export class UserStreamRooms {
	private subscriptions = new Map<string, ServerSubscription>();
	private rooms = new Map<string, ServerRoom>();
	private timer?: ReturnType<typeof setTimeout>;
	private released = Promise.resolve();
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
	async remove(rid: string): Promise<void> {
		// What is still to be stored would bring the room back.
		this.subscriptions.delete(rid);
		this.rooms.delete(rid);
		await this.released;
		if (this.isStopped) return;

		await this.database.write(async () => {
			const row = await findOrNull(this.database.get(SUBSCRIPTIONS_TABLE), rid);
			if (!row) return;
			const messages = await Promise.all([row.messages.fetch(), row.threads.fetch(), row.threadMessages.fetch()]);
			await this.database.batch([row, ...messages.flat()].map(one => one.prepareDestroyPermanently()));
		});
		const { room } = store.getState();
		if (room.isDeleting && room.rid === rid) store.dispatch(removedRoom());
		else EventEmitter.emit('ROOM_REMOVED', { rid });
	}

	/** Stores nothing more until the returned function is called. */
	hold(): () => void {
		let release = () => {};
		this.released = new Promise(resolve => {
			release = resolve;
		});
		return release;
	}

	/** What is not stored by now comes with the next fetch of all rooms. */
	stop(): void {
		this.isStopped = true;
		clearTimeout(this.timer);
	}

	private storeSoon(): void {
		this.timer ??= setTimeout(() => whenIdle(() => this.store().catch(log)), COLLECTING_TIME);
	}

	private async store(): Promise<void> {
		await this.released;
		if (this.isStopped) return;
		const { subscriptions, rooms } = this;
		this.subscriptions = new Map();
		this.rooms = new Map();
		this.timer = undefined;
		await storeRoomChanges(this.database, {
			subscriptions: [...subscriptions.values()],
			rooms: [...rooms.values()].filter(room => subscriptions.has(room._id) || !isOnHold(room)),
			isLive: true
		});
	}
}

/** A customer's chat that waits for the customer. The workspace shows it again by a change of the subscription. */
const isOnHold = ({ t, onHold, waitingResponse }: ServerRoom): boolean =>
	t === SubscriptionType.OMNICHANNEL && Boolean(onHold && waitingResponse);
