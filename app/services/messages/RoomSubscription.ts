import * as v from 'valibot';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { debounce } from '@/lib/debounce';
import EventEmitter from '@/lib/EventEmitter';
import log, { sxDiag } from '@/lib/log';
import { retryDelay } from '@/lib/retryDelay';
import { checkOrThrow, texts, time } from '@/lib/schema';
import { toTime } from '@/lib/time';
import { whenIdle } from '@/platform/whenIdle';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { fromEJSON } from '@/server/ejson';
import { isServerAtLeast, isServerBelow } from '@/server/isServerAtLeast';
import { isLoginReady, waitForLoginReady } from '@/server/loginReady';
import { identified, serverMessage } from '@/server/messages';
import type { StreamHandle } from '@/server/sdk/driver';
import type { Frame } from '@/server/sdk/frames';
import type { Subscription } from '@/server/sdk/socket';
import { hearEvents, keysOf, type StreamEvents, streamEvent } from '@/server/streamEvents';
import { subscribeRoom, unsubscribeRoom } from '@/store/actions/room';
import { addUserTyping, clearUserTyping, removeUserTyping } from '@/store/actions/usersTyping';
import { store } from '@/store/holder';
import { bulkDeletion, deleteInBulk } from './bulkDeletion';
import { loadMissedMessages } from './missedMessages';
import { markMessagesRead, readMessages } from './readMessages';
import { updateMessages } from './updateMessages';
import { whenSeen } from './whenSeen';

const roomEvents: StreamEvents<RoomSubscription> = {
	stream: 'stream-notify-room',
	events: {
		typing: streamEvent(
			v.looseTuple([v.string(), v.boolean()]),
			([name, isTyping], room) => room.setTyping(name, isTyping),
			() => isServerBelow('4.0.0')
		),
		'user-activity': streamEvent(
			v.looseTuple([v.string(), v.optional(texts)]),
			([name, activities = []], room) => {
				// Somebody may do something else than type.
				if (activities.length && !activities.includes('user-typing')) return;
				room.setTyping(name, activities.length > 0);
			},
			() => isServerAtLeast('4.0.0')
		),
		deleteMessage: streamEvent(v.looseTuple([identified]), ([deleted], room) =>
			room.deleteWhenIdle(database => updateMessages({ rid: room.rid, remove: [deleted] }, database))
		),
		deleteMessageBulk: streamEvent(v.looseTuple([bulkDeletion]), ([deletion], room) =>
			room.deleteWhenIdle(database => deleteInBulk(database, deletion))
		),
		messagesRead: streamEvent(v.looseTuple([v.looseObject({ until: time })]), ([{ until }], { rid }) =>
			markMessagesRead({ rid, lastOpen: toTime(until) })
		),
		videoconf: streamEvent(
			v.looseTuple([v.string()]),
			([callId]) => EventEmitter.emit('CONFERENCE_CHANGED', callId),
			() => isServerAtLeast('5.0.0')
		)
	}
};

declare module '@/lib/EventEmitter' {
	interface AppEvents {
		/** The id of a conference in an open room. Without one any of them may have changed unheard. */
		CONFERENCE_CHANGED: [string?];
	}
}

/** A burst of messages is read at once. */
const READING_DELAY = 300;
/** Whoever types says so every few seconds. Somebody whose app has died never says that they have stopped. */
const TYPING_LIMIT = 12_000;
/** The longest time that a timer can be set to. */
const AS_LONG_AS_IT_TAKES = 2 ** 31 - 1;

/**
 * Follows a room while its screen is open: its messages go straight into the database, the typing people into the store,
 * and what arrives counts as read. One object serves one opening of the room.
 */
export class RoomSubscription {
	private isAlive = true;
	private workspace?: ConnectedWorkspace;
	private listeners: Promise<StreamHandle>[] = [];
	private subscriptions: Promise<readonly (Subscription | undefined)[]> = Promise.resolve([]);
	/** The room's stream of messages, once the workspace has confirmed it. */
	private messages?: Subscription;
	/** Once it has begun, the room tells everything. */
	private lastStream?: Subscription;
	private readonly ending = new AbortController();
	private retrying?: ReturnType<typeof setTimeout>;

	/** By name: when somebody's last sign of typing has run out. */
	private readonly typing = new Map<string, ReturnType<typeof setTimeout>>();

	private forgetReading = () => {};

	private readonly read = debounce(() => {
		this.forgetReading();
		// The other workspace may have a room with the same id.
		this.forgetReading = whenSeen(() => this.workspace?.isCurrent() && readMessages(this.rid));
		if (!this.isAlive) this.forgetReading();
	}, READING_DELAY);

	constructor(readonly rid: string) {}

	async subscribe(): Promise<void> {
		if (!this.isAlive || this.workspace) return;
		this.workspace = connectedWorkspace();
		const { client } = this.workspace;
		this.listeners = [
			client.onStreamData('connected', () => store.dispatch(clearUserTyping())),
			client.onStreamData('close', () => {
				store.dispatch(clearUserTyping());
				return this.catchUp();
			}),
			client.onStreamData('ready', ({ subs }: Frame) => {
				if (this.lastStream && subs?.includes(this.lastStream.id)) EventEmitter.emit('CONFERENCE_CHANGED');
				return this.messages && subs?.includes(this.messages.id) && this.catchUp();
			}),
			client.onStreamData('stream-room-messages', (frame: Frame) => this.handleMessageReceived(frame)),
			hearEvents(client, roomEvents, this, this.rid)
		];
		store.dispatch(subscribeRoom(this.rid));
		this.subscriptions = this.subscribeStreams(this.workspace);
	}

	/** Never rejects. */
	async unsubscribe(): Promise<void> {
		if (!this.isAlive) return;
		this.isAlive = false;
		this.forgetReading();
		this.ending.abort();
		clearTimeout(this.retrying);
		for (const timer of this.typing.values()) clearTimeout(timer);
		store.dispatch(unsubscribeRoom(this.rid));
		store.dispatch(clearUserTyping());
		for (const listener of this.listeners) listener.then(({ stop }) => stop(), log);
		const subscriptions = await this.subscriptions;
		await Promise.allSettled(subscriptions.map(subscription => subscription?.unsubscribe()));
	}

	/** Before the login the workspace would refuse them. After a reconnect the client asks for them again by itself. */
	private async subscribeStreams(workspace: ConnectedWorkspace) {
		if (!(await waitForLoginReady(AS_LONG_AS_IT_TAKES, this.ending.signal))) return [];
		try {
			const { rid } = this;
			const subscriptions = await Promise.all([
				workspace.subscribe('stream-room-messages', rid, rid),
				...keysOf(roomEvents, rid).map(key => workspace.subscribe(roomEvents.stream, key, rid))
			]);
			[this.messages] = subscriptions;
			this.lastStream = subscriptions.at(-1);
			if (!this.isAlive) return subscriptions;
			void this.catchUp();
			EventEmitter.emit('CONFERENCE_CHANGED');
			return subscriptions;
		} catch (error) {
			log(error);
			return [];
		}
	}

	/**
	 * Runs each time the stream of messages begins, not when the connection does: a message between the two would be
	 * missing. It also runs when the connection is lost, so that a room is kept up to date where only requests get through.
	 */
	private async catchUp(retry = retryDelay()): Promise<void> {
		clearTimeout(this.retrying);
		// The last connection of a workspace closes when the user switches to another one.
		if (!this.workspace?.isCurrent()) return;
		sxDiag('room', `${this.rid}: loading missed messages`);
		try {
			await loadMissedMessages({ rid: this.rid, untilEnd: true }, this.workspace);
			// A user who has left meanwhile has seen none of them.
			if (this.isAlive) this.read();
		} catch (error) {
			log(error);
			// After a lost connection the room's stream begins anew, and this with it.
			if (!this.isAlive || !isLoginReady()) return;
			clearTimeout(this.retrying);
			this.retrying = setTimeout(() => this.catchUp(retryDelay(retry)), retry);
		}
	}

	private async handleMessageReceived({ fields }: Frame): Promise<void> {
		const [message] = checkOrThrow(v.looseTuple([serverMessage]), fromEJSON(fields?.args), 'stream-room-messages');
		if (message.rid === this.rid) {
			await updateMessages({ rid: this.rid, update: [message], isLive: true }, this.workspace?.database);
		}
		this.read();
	}

	setTyping(name: string, isTyping: boolean): void {
		const { room, settings, login } = store.getState();
		const ownName = settings.UI_Use_Real_Name ? login.user.name : login.user.username;
		if (room.subscribedRoom !== this.rid || name === ownName) return;
		clearTimeout(this.typing.get(name));
		this.typing.delete(name);
		if (isTyping)
			this.typing.set(
				name,
				setTimeout(() => this.setTyping(name, false), TYPING_LIMIT)
			);
		store.dispatch(isTyping ? addUserTyping(name) : removeUserTyping(name));
	}

	deleteWhenIdle(run: (database: WorkspaceDatabase) => Promise<unknown>): void {
		const database = this.workspace?.database;
		if (database) whenIdle(() => run(database).catch(log));
	}
}
