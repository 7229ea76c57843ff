/*
 * Puts the workspace's stream and method names on top of one socket, which does the actual
 * sending, receiving and reopening. A login opens the connection when need be and records the
 * user's id, from which the keys of the user's own streams are built, so those subscriptions come
 * after it. Subscribing asks the server for events, while the listeners registered here pick them
 * out of what the socket raises; a caller needs both to hear anything.
 */
import type { LoginResult } from './credentials';
import { Emitter, type Listener } from './emitter';
import type { Frame } from './frames';
import { defaultLogger, reasonOf } from './logger';
import { Socket, type SocketOptions, type Subscription } from './socket';

export interface DriverOptions extends Omit<SocketOptions, 'timeout'> {
	/**
	 * Settings given here yield to the same ones given at the top level.
	 */
	readonly config?: Omit<SocketOptions, 'timeout'>;
}

export interface StreamHandle {
	stop(): void;
}

const NOTIFY_ALL = [
	'roles-change',
	'updateEmojiCustom',
	'deleteEmojiCustom',
	'updateAvatar',
	'public-settings-changed',
	'permissions-changed'
];
const LOGGED_NOTIFY = [
	'Users:NameChanged',
	'Users:Deleted',
	'updateAvatar',
	'updateEmojiCustom',
	'deleteEmojiCustom',
	'roles-change'
];
/**
 * Without the user's id, which `subscribeNotifyUser` puts in front of each.
 */
const NOTIFY_USER = [
	'message',
	'otr',
	'webrtc',
	'notification',
	'rooms-changed',
	'subscriptions-changed',
	'uiInteraction',
	'e2ekeyRequest',
	'userData',
	'video-conference',
	'media-signal',
	'media-calls'
];

/** The workspace's conventions on top of the socket: streams by event key, method calls, the login. */
export class DDPDriver extends Emitter {
	readonly config: SocketOptions & { readonly host: string; readonly timeout: number };
	readonly ddp: Socket;
	userId = '';

	constructor({ config, host, logger = defaultLogger, ...options }: DriverOptions = {}) {
		super(logger);
		// Later entries win, so neither `config` nor `options` can change the timeout. The host
		// loses its scheme, or a bare `//`, in upper or lower case, and keeps port and path.
		this.config = {
			...config,
			...options,
			host: (host ?? 'localhost:3000').replace(/^(?:[a-z][a-z\d+.-]*:)?\/\//i, ''),
			timeout: 10_000
		};
		this.ddp = new Socket({ ...this.config, logger });
		// Raised on the driver itself. `onStreamData` listens on the socket, where the same moment
		// is called "open".
		this.ddp.on('open', () => this.emit('connected'));
	}

	get connected(): boolean {
		return this.ddp.connected;
	}

	get lastPing(): number {
		return this.ddp.lastPing;
	}

	get pingInterval(): number {
		return this.ddp.config.ping;
	}

	async connect(): Promise<this> {
		if (this.connected) return this;
		this.logger.info(`[driver] Connecting to ${this.config.host}`);
		try {
			await this.ddp.open();
		} catch (error) {
			this.logger.error(`[driver] Failed to connect: ${reasonOf(error)}`);
			throw error;
		}
		// An open socket isn't enough: callers go on to log in or subscribe, so they get the
		// driver only once the socket reports itself connected.
		await this.ddp.whenConnected();
		this.logger.info('[driver] Connected');
		return this;
	}

	disconnect(): Promise<void> {
		return this.ddp.close();
	}

	checkAndReopen(): Promise<unknown> {
		return this.ddp.checkAndReopen();
	}

	hurry(): void {
		this.ddp.hurry();
	}

	restartOpening(): void {
		this.ddp.restartOpening();
	}

	reopenNow(): Promise<void> {
		return this.ddp.reopenNow();
	}

	probe(timeout?: number): Promise<boolean> {
		return this.ddp.probe(timeout);
	}

	subscribe(name: string, key: string, ...args: unknown[]): Promise<Subscription | undefined> {
		// The key comes first in the parameters, and `subscribeOnce` relies on that place. Key
		// `r1/typing` without further arguments gives `['r1/typing', { useCollection: false, args:
		// [] }]`.
		return this.ddp.subscribe(name, [key, { useCollection: false, args }]);
	}

	/**
	 * Subscribes unless that has been done before. Every login renews what is recorded, so whoever subscribes after each
	 * login would otherwise hear every event once more after each reconnect.
	 */
	async subscribeOnce(name: string, key: string): Promise<void> {
		const recorded = [...this.ddp.subscriptions.values()];
		// Name and key decide alone; a subscription recorded with other arguments counts as the
		// same.
		if (recorded.some(({ name: known, params }) => known === name && params[0] === key)) return;
		await this.subscribe(name, key);
	}

	whenSubscribed(): Promise<void> {
		return this.ddp.whenSubscribed();
	}

	subscribeRaw(...args: Parameters<Socket['subscribe']>): Promise<Subscription | undefined> {
		return this.ddp.subscribe(...args);
	}

	unsubscribe(subscription: Pick<Subscription, 'id'>): Promise<unknown> {
		return this.ddp.unsubscribe(subscription.id);
	}

	unsubscribeAll(): Promise<void> {
		return this.ddp.unsubscribeAll();
	}

	subscribeNotifyAll(): Promise<(Subscription | undefined)[]> {
		return this.subscribeKeys('stream-notify-all', NOTIFY_ALL);
	}

	subscribeLoggedNotify(): Promise<(Subscription | undefined)[]> {
		return this.subscribeKeys('stream-notify-logged', LOGGED_NOTIFY);
	}

	subscribeNotifyUser(): Promise<(Subscription | undefined)[]> {
		// Needs the id from a finished login: for user `u1` the key `message` becomes
		// `u1/message`.
		return this.subscribeKeys(
			'stream-notify-user',
			NOTIFY_USER.map(key => `${this.userId}/${key}`)
		);
	}

	subscribeRoom(rid: string, ...args: unknown[]): Promise<(Subscription | undefined)[]> {
		// All three are requested at once, and the result keeps this order. If one is rejected,
		// the whole call is, though the others have been sent too.
		return Promise.all([
			this.subscribe('stream-room-messages', rid, ...args),
			this.subscribe('stream-notify-room', `${rid}/typing`, ...args),
			this.subscribe('stream-notify-room', `${rid}/deleteMessage`, ...args)
		]);
	}

	/** Listens to a stream, a kind of frame or one of the socket's own events. */
	onStreamData(event: string, listener: Listener): StreamHandle {
		// Stopping concerns this listener alone. The server goes on sending until `unsubscribe` is
		// called.
		return { stop: this.ddp.on(event, listener) };
	}

	onMessage(listener: (message: Readonly<Record<string, unknown>>) => void): StreamHandle {
		return this.onStreamData('stream-room-messages', ({ fields }: Frame) => {
			// The message is the first argument of the event, and a frame without one is passed
			// over. Its time arrives as `{ $date: milliseconds }` and is handed on as a `Date`, in
			// a shallow copy, so the received frame stays as it was for other listeners.
			const message = fields?.args?.[0] as { readonly ts?: { readonly $date: number } } | undefined;
			if (message) listener(message.ts ? { ...message, ts: new Date(message.ts.$date) } : { ...message });
		});
	}

	onTyping(listener: (username: unknown, isTyping: unknown) => void): StreamHandle {
		return this.onStreamData('stream-notify-room', ({ fields }: Frame) => {
			listener(fields?.args?.[0], fields?.args?.[1]);
		});
	}

	methodCall(method: string, ...params: unknown[]): Promise<unknown> {
		return this.ddp.call(method, ...params);
	}

	notifyVisitorTyping(rid: string, username: string, isTyping: boolean, token: string): Promise<unknown> {
		// The method bears the stream's name, and its key is the one that `subscribeRoom`
		// subscribes to for typing.
		return this.methodCall('stream-notify-room', `${rid}/typing`, username, isTyping, { token });
	}

	async login(credentials: object): Promise<LoginResult> {
		if (!this.connected) await this.connect();
		// Names the fields only, since their values are passwords or tokens.
		this.logger.info(`[DDP driver] Login with ${Object.keys(credentials).join(', ')}`);
		const result = await this.ddp.login(credentials);
		// Set only after success; a refused login leaves the former id in place.
		this.userId = result.id;
		return result;
	}

	async logout(): Promise<void> {
		// Unlike a login, this opens no connection just to end the session.
		if (this.connected) await this.ddp.logout();
	}

	/** Whether the server sends the signals of the user's voice calls to this connection: it does so a while after the login. */
	waitForNotifyUserMediaSubs(timeout = 8000): Promise<boolean> {
		// Without a user there are no keys to look for, so waiting would be in vain.
		if (!this.userId) return Promise.resolve(false);
		const keys = [`${this.userId}/media-signal`, `${this.userId}/media-calls`];
		// Looks at the socket's subscriptions again and again until both keys are there or the
		// time is up. It never rejects: running out of time resolves to `false`. With the default
		// of 8000 ms and a look every 100 ms, that makes about 80 tries.
		return new Promise(resolve => {
			const finish = (isThere: boolean) => {
				// Both timers end whichever way it finishes, or the interval would keep running
				// after the answer.
				clearInterval(interval);
				clearTimeout(timer);
				resolve(isThere);
			};
			const attempt = () => {
				if (keys.every(key => this.ddp.isSubscribed('stream-notify-user', key))) finish(true);
			};
			const interval = setInterval(attempt, 100);
			const timer = setTimeout(finish, timeout, false);
			// The first look comes at once, but only after both timers exist: `finish` reads these
			// constants, and would throw if it ran before they were set.
			attempt();
		});
	}

	private subscribeKeys(stream: string, keys: readonly string[]): Promise<(Subscription | undefined)[]> {
		// The `false` isn't an option of `subscribe` but travels to the server as the stream's
		// only argument, as `args: [false]`.
		return Promise.all(keys.map(key => this.subscribe(stream, key, false)));
	}
}
