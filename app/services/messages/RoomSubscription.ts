import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription as RoomRow } from '@/database/models/workspace/Subscription';
import { MESSAGES_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { isRoomCovered } from '@/lib/navigation/navigationService';
import { checkOrThrow, line, texts, time } from '@/lib/schema';
import EventEmitter from '@/lib/signals/EventEmitter';
import { isAppCovered, LOADING_EVENT } from '@/lib/signals/loadingOverlay';
import { toTime } from '@/lib/time';
import { debounce } from '@/lib/waits/debounce';
import { withLimit } from '@/lib/waits/withLimit';
import { whenIdle } from '@/platform/whenIdle';
import { getAppState, onAppStateChange } from '@/platform/window/appState';
import { identified, serverMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { fromEJSON } from '@/server/ejson';
import { hurrySession, isLoginReady, waitForLoginReady } from '@/server/loginReady';
import type { StreamHandle } from '@/server/sdk/driver';
import type { Frame } from '@/server/sdk/frames';
import type { Subscription } from '@/server/sdk/socket';
import { hearEvents, keysOf, type StreamEvents, streamEvent } from '@/server/streamEvents';
import { subscribeRoom, unsubscribeRoom } from '@/store/actions/room';
import { addUserTyping, clearUserTyping, removeUserTyping } from '@/store/actions/usersTyping';
import { store } from '@/store/holder';
import { bulkDeletion, deleteInBulk } from './bulkDeletion';
import { loadMessagesForRoom } from './history/history';
import { type ChangeTime, isUsable, updateLastOpen } from './history/lastOpen';
import { loadMissedMessages } from './history/missedMessages';
import { markMessagesRead } from './reading/markMessagesRead';
import { followReader, isReadingOlder } from './reading/readingOlder';
import { finishReading, readMessages, timeOfNewest } from './reading/readMessages';
import { whenSeen } from './reading/whenSeen';
import { isArrival, tellArrival } from './spokenMessages';
import { updateMessages } from './updateMessages';

const roomEvents: StreamEvents<RoomSubscription> = {
	stream: 'stream-notify-room',
	events: {
		typing: streamEvent(
			v.looseTuple([line, v.boolean()]),
			([name, isTyping], room) => room.setTyping(name, isTyping),
			({ workspace }) => workspace.isBelow('4.0.0')
		),
		'user-activity': streamEvent(
			v.looseTuple([line, v.optional(texts)]),
			([name, activities = []], room) => {
				// Somebody may do something else than type.
				if (activities.length && !activities.includes('user-typing')) return;
				room.setTyping(name, activities.length > 0);
			},
			({ workspace }) => workspace.isAtLeast('4.0.0')
		),
		deleteMessage: streamEvent(v.looseTuple([identified]), ([deleted], room) =>
			room.deleteWhenIdle(database => updateMessages({ rid: room.rid, remove: [deleted] }, database))
		),
		deleteMessageBulk: streamEvent(v.looseTuple([bulkDeletion]), ([deletion], room) =>
			room.deleteWhenIdle(database => deleteInBulk(database, deletion))
		),
		messagesRead: streamEvent(v.looseTuple([v.looseObject({ until: time })]), ([{ until }], room) =>
			markMessagesRead({ rid: room.rid, lastOpen: toTime(until) }, room.workspace)
		),
		videoconf: streamEvent(
			v.looseTuple([v.string()]),
			([callId]) => EventEmitter.emit('CONFERENCE_CHANGED', callId),
			({ workspace }) => workspace.isAtLeast('5.0.0')
		)
	}
};

declare module '@/lib/signals/EventEmitter' {
	interface AppEvents {
		/** The id of a conference in an open room. Without one any of them may have changed unheard. */
		CONFERENCE_CHANGED: [string?];
	}
}

/** How long to wait for the room's stream before its messages are asked for all the same. */
const STREAM_LIMIT = 3000;
/** So often the room's place in time follows the messages that come by its stream. */
const PLACE_INTERVAL = 30_000;
/** Nobody writes more in a row from another device. */
const MOST_OWN = 50;
/** A burst of messages is read at once. */
const READING_DELAY = 300;
/** A phone finds out by then that its connection has died meanwhile, and has a new one. */
const RETURN_TAKES = 15_000;
/** Whoever types says so every few seconds. Somebody whose app has died never says that they have stopped. */
const TYPING_LIMIT = 12_000;
/** The longest time that a timer can be set to. */
const AS_LONG_AS_IT_TAKES = 2 ** 31 - 1;

/** How the opening of a room or a thread gets on. */
export interface Opening {
	begins(): void;
	/** Some of it is there, or this attempt has failed, and another one follows. */
	ends(outcome?: {
		/** When the user was here last, if something has come in since then. */
		readonly lastSeen: Date | null;
	}): void;
	/** The user has come back, and something has come in since they looked away. */
	resumes(lastSeen: Date): void;
}

/**
 * Follows a room while its screen is open: its messages go straight into the database, the typing people into the store,
 * and what arrives counts as read. One object serves one opening of the room.
 */
export class RoomSubscription {
	private isAlive = true;
	private listeners: StreamHandle[] = [];
	private subscriptions: Promise<readonly (Subscription | undefined)[]> = Promise.resolve([]);
	private endCatchingUp = () => {};
	private isOpened = false;
	/** Nothing is missing, and the stream brings what follows. */
	private hasCaughtUp = false;
	/** How often the connection has been lost. */
	private losses = 0;
	/** The latest message of the stream, unless the next catch-up begins there already. */
	private latest?: ChangeTime;
	private readonly ending = new AbortController();

	/** By name: when somebody's last sign of typing has run out. */
	private readonly typing = new Map<string, ReturnType<typeof setTimeout>>();

	private forgetReading = () => {};
	private stopFollowingApp = () => {};
	private stopFollowingReader = () => {};
	private stopFollowingCover = () => {};
	private hasBeenRead = false;
	/** Up to when the user had seen the room as they looked away, in milliseconds. */
	private left?: Promise<number>;

	private readonly read = debounce(() => {
		// The way to a message may lead on into a thread, past all that is new here.
		if (isAppCovered()) return;
		// What was there when the room was opened counts as read, wherever its reader begins.
		if (this.hasBeenRead && isReadingOlder(this.rid)) return;
		this.hasBeenRead = true;
		void this.resume();
		this.forgetReading();
		// The other workspace may have a room with the same id.
		this.forgetReading = whenSeen(() => this.workspace.isCurrent() && readMessages(this.rid, this.workspace));
		if (!this.isAlive) this.forgetReading();
	}, READING_DELAY);

	/** The room's type counts as long as the room isn't stored. */
	constructor(
		readonly rid: string,
		readonly workspace: ConnectedWorkspace,
		private readonly t?: string,
		private readonly opening?: Opening
	) {
		// From the first moment: whoever loses the room is told of that by its screen.
		store.dispatch(subscribeRoom(rid));
	}

	async subscribe(): Promise<void> {
		if (!this.isAlive || this.listeners.length) return;
		const { workspace } = this;
		const { client } = workspace;
		this.listeners = [
			client.onStreamData('connected', () => store.dispatch(clearUserTyping())),
			client.onStreamData('close', () => {
				store.dispatch(clearUserTyping());
				this.losses++;
				this.notePlace();
				this.hasCaughtUp = false;
			}),
			client.onStreamData('stream-room-messages', (frame: Frame) => this.handleMessageReceived(frame)),
			hearEvents(client, roomEvents, this, this.rid)
		];
		this.stopFollowingApp = onAppStateChange(state => {
			if (state === 'active') this.goOn();
			else this.lookAway();
		});
		this.stopFollowingReader = followReader(this.rid, readsOlder => {
			if (readsOlder) finishReading(this.rid, this.workspace);
			else if (this.isOpened) this.read();
		});
		this.stopFollowingCover = EventEmitter.on(LOADING_EVENT, ({ visible }) => {
			if (!visible && this.isOpened) this.read();
		});
		this.subscriptions = this.subscribeStreams();
		this.endCatchingUp = workspace.catchUps.follow(signal => this.catchUp(signal));
	}

	/** The user leaves the app, or another screen comes above the room's. What comes in from now on isn't seen. */
	readonly lookAway = (): void => {
		finishReading(this.rid, this.workspace);
		this.left ??= timeOfNewest(this.rid, this.workspace);
	};

	/** The screens above the room's are gone, and what has come in meanwhile can be seen. */
	readonly comeBack = (): void => {
		this.goOn();
		if (this.isOpened) this.read();
	};

	/** From where they left off, as if they opened the room. What has come in since may take a moment to get here. */
	private goOn(): void {
		const { left } = this;
		if (!left) return;
		void this.resume();
		this.workspace.later(RETURN_TAKES, () => {
			if (this.left === left && this.isInFront()) this.left = undefined;
		});
	}

	private readonly isInFront = (): boolean => getAppState() === 'active' && !isRoomCovered(this.rid);

	/** Never rejects. */
	async unsubscribe(): Promise<void> {
		if (!this.isAlive) return;
		this.isAlive = false;
		this.forgetReading();
		this.ending.abort();
		this.endCatchingUp();
		this.notePlace();
		for (const timer of this.typing.values()) clearTimeout(timer);
		this.stopFollowingApp();
		this.stopFollowingReader();
		this.stopFollowingCover();
		store.dispatch(unsubscribeRoom(this.rid));
		finishReading(this.rid, this.workspace);
		store.dispatch(clearUserTyping());
		for (const listener of this.listeners) listener.stop();
		const subscriptions = await this.subscriptions;
		await Promise.allSettled(subscriptions.map(subscription => subscription?.unsubscribe()));
	}

	/** Before the login the workspace would refuse them. After a reconnect the client asks for them again by itself. */
	private async subscribeStreams() {
		const { rid } = this;
		const { client } = this.workspace;
		if (!isLoginReady()) hurrySession(client);
		if (!(await waitForLoginReady(AS_LONG_AS_IT_TAKES, this.ending.signal))) return [];
		try {
			return await Promise.all([
				client.subscribe('stream-room-messages', rid, rid),
				...keysOf(roomEvents, this, rid).map(key => client.subscribe(roomEvents.stream, key, rid))
			]);
		} catch (error) {
			log(error);
			return [];
		}
	}

	/** Once the stream of messages has begun: what comes between the answer and the stream would be missing. */
	private async catchUp(signal: AbortSignal): Promise<void> {
		const { losses } = this;
		this.hasCaughtUp = false;
		const subscribed = Promise.all([this.subscriptions, this.workspace.client.ddp.whenSubscribed()]);
		const following = subscribed.then(() => {
			if (!signal.aborted) EventEmitter.emit('CONFERENCE_CHANGED');
			return true;
		});
		const isFollowing = await withLimit(following, STREAM_LIMIT);
		await this.load(signal);
		if (!isFollowing) {
			await following;
			await this.load(signal);
		}
		// The next attempt has begun.
		if (signal.aborted) return;
		this.hasCaughtUp = losses === this.losses;
		this.notePlace();
	}

	private async load(signal: AbortSignal): Promise<void> {
		if (signal.aborted) return;
		const { rid, workspace } = this;
		const { database, server } = workspace;
		const room = await getSubscriptionByRoomId(rid, database);
		const lastSeen = seenUntil(room);
		const onPage = () => this.noteOpened(lastSeen ?? seenUntil(room));
		if (!this.isOpened) this.opening?.begins();
		try {
			if (await isUsable(room?.lastOpen, server)) await loadMissedMessages({ rid, signal, onPage }, workspace);
			else await loadMessagesForRoom({ rid, t: room?.t ?? this.t ?? '', signal }, workspace);
			onPage();
		} catch (error) {
			if (!this.isOpened && !signal.aborted) this.opening?.ends();
			throw error;
		}
		await this.resume();
		// A user who has left meanwhile has seen none of them.
		if (this.isAlive) this.read();
	}

	private async resume(): Promise<void> {
		const { left } = this;
		if (!left) return;
		const lastSeen = new Date((await left) + 1);
		if (this.left !== left || !this.isInFront() || !(await this.hasNewsSince(lastSeen).catch(log))) return;
		this.left = undefined;
		if (this.isAlive) this.opening?.resumes(lastSeen);
	}

	private noteOpened(lastSeen: Date | null): void {
		if (this.isOpened || !this.isAlive) return;
		this.isOpened = true;
		void this.hasNewsSince(lastSeen)
			.catch(log)
			.then(hasNews => this.opening?.ends({ lastSeen: hasNews ? lastSeen : null }));
	}

	/** A room also counts as unread for its threads. Then whatever comes next, one's own words even, isn't the first new message. */
	private async hasNewsSince(lastSeen: Date | null): Promise<boolean> {
		const { workspace } = this;
		if (!lastSeen) return false;
		const newer = await workspace.database
			.get(MESSAGES_TABLE)
			.query(
				Q.where('rid', this.rid),
				Q.where('ts', Q.gte(lastSeen.getTime())),
				Q.or(Q.where('tmid', null), Q.where('tshow', true)),
				Q.sortBy('ts'),
				Q.take(MOST_OWN)
			)
			.fetch();
		return newer.some(({ u }) => u?._id !== workspace.user.id);
	}

	/** The next catch-up then begins at the latest message, however long the room has been open. */
	private notePlace(): void {
		const { latest, workspace } = this;
		if (!latest || !this.hasCaughtUp) return;
		this.latest = undefined;
		void updateLastOpen(this.rid, [latest], workspace);
	}

	private async handleMessageReceived({ fields }: Frame): Promise<void> {
		const [message] = checkOrThrow(v.looseTuple([serverMessage]), fromEJSON(fields?.args), 'stream-room-messages');
		const { workspace } = this;
		if (message.rid === this.rid) {
			const isNew = await isArrival(message, workspace);
			await updateMessages({ rid: this.rid, update: [message], isLive: true }, workspace.database);
			if (isNew) tellArrival(message, workspace).catch(log);
			if (!this.latest) workspace.later(PLACE_INTERVAL, () => this.notePlace());
			this.latest = { _updatedAt: message._updatedAt };
		}
		this.read();
	}

	setTyping(name: string, isTyping: boolean): void {
		const { settings, user } = this.workspace;
		const ownName = settings.UI_Use_Real_Name ? user.name : user.username;
		if (store.getState().room.subscribedRoom !== this.rid || name === ownName) return;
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
		const { database } = this.workspace;
		whenIdle(() => run(database).catch(log));
	}
}

const seenUntil = (room: RoomRow | null): Date | null =>
	room?.alert || room?.unread || room?.userMentions ? room.ls : null;
