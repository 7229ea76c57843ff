import { CalledOff } from '@/lib/waits/CalledOff';
import { withLimit } from '@/lib/waits/withLimit';
import { NoAnswerError } from '@/platform/lostNetwork';
import { openWebSocket } from '@/platform/webSocket';
import { Silence } from './answerLimit';
import { isLoginResult, type LoginResult, loginParams } from './credentials';
import { Emitter, type Listener } from './emitter';
import { type Frame, nameFrame, parseFrame, type RequestFrame } from './frames';
import { defaultLogger, type Logger, reasonOf } from './logger';
import { requestHeaders } from './settings';

export interface SocketOptions {
	readonly host?: string;
	readonly useSsl?: boolean;
	/** How long to wait before a lost connection is opened again. */
	readonly reopen?: number;
	/** The time between two pings. */
	readonly timeout?: number;
	readonly logger?: Logger;
}

export interface Subscription {
	readonly id: string;
	readonly name: string;
	readonly params: readonly unknown[];
	unsubscribe(): Promise<unknown>;
	/** There once the server has confirmed: listens to every frame of the stream, whatever its key. */
	onEvent?(listener: Listener): void;
}

interface Waiting<T> {
	resolve(value: T | PromiseLike<T>): void;
	reject(reason: unknown): void;
}

interface Request extends Waiting<Frame> {
	readonly id: string;
	readonly sentAt: number;
}

/** The code by which the socket itself closes a connection. */
const OWN_CLOSE = 4000;
const REOPEN_NOW_LIMIT = 10_000;
/** A dead network answers a close only after tens of seconds. */
const CLOSE_LIMIT = 1000;
const SLEEP_PROBE = 2000;
const SIGNS_OF_LIFE = ['pong', 'open'];
const OPEN_STATE = 1;
const CLOSED_STATE = 3;

/** The socket's own events, which no server may raise by naming a frame after them. */
const OWN_EVENTS = new Set(['connecting', 'open', 'close', 'disconnected', 'login']);

/**
 * One realtime connection to a workspace, kept alive: it answers and sends pings, matches replies to requests
 * and opens itself again when it is lost. Every received frame is also an event, named after the frame's
 * collection, its kind and its id.
 */
export class Socket extends Emitter {
	readonly config: { readonly host: string; readonly useSsl: boolean; readonly reopen: number; readonly ping: number };
	readonly host: string;
	readonly subscriptions = new Map<string, Subscription>();
	connection?: WebSocket;
	session = '';
	lastPing = Date.now();
	sent = 0;
	resume?: LoginResult;

	private openTimeout?: ReturnType<typeof setTimeout>;
	private pingTimeout?: ReturnType<typeof setTimeout>;
	private reopenPromise?: Promise<void>;
	/** There while a connection is being set up: settles `opening`. */
	private attempt?: Waiting<WebSocket>;
	private opening?: Promise<WebSocket>;
	/** Handed over and not yet answered. Two may share an id: a subscription that is sent again while the first waits. */
	private readonly requests = new Set<Request>();
	/** The ids of the subscriptions that the server has confirmed on this connection. */
	private readonly confirmed = new Set<string>();
	/** Subscriptions that the server hasn't answered yet. */
	private readonly subscribing = new Set<Promise<unknown>>();
	/** What waits until the socket is connected. */
	private readonly waiting = new Set<Waiting<void>>();
	/** How long the server has taken for its last answer to a ping, in milliseconds. */
	private roundTrip = 0;
	/** A connection has been given up that nobody had closed. Others may be dead then, too. */
	private hasBeenSilent = false;
	/** Closed for good: only `open` brings the socket back, and no timer or late event. */
	private isShut = false;

	constructor({ host, useSsl, reopen, timeout, logger }: SocketOptions, resume?: LoginResult) {
		super(logger ?? defaultLogger);
		this.config = {
			host: host ?? 'http://localhost:3000',
			useSsl: useSsl ?? false,
			reopen: reopen ?? 10_000,
			ping: timeout ?? 10_000
		};
		this.host = `${hostToWS(this.config.host, this.config.useSsl)}/websocket`;
		this.resume = resume;
	}

	/** Whether the server has given a sign of life within two pings. */
	alive(): boolean {
		return this.lastPing !== 0 && Date.now() - this.lastPing <= 2 * this.config.ping;
	}

	get connected(): boolean {
		return !this.attempt && this.connection?.readyState === OPEN_STATE && this.alive();
	}

	get loggedIn(): boolean {
		return this.connected && this.resume !== undefined;
	}

	async open(): Promise<WebSocket | undefined> {
		this.isShut = false;
		if (this.connected) return undefined;
		return (this.attempt && this.opening) ?? this.connect();
	}

	/** Resolves as soon as requests can be sent; fails when the socket is closed for good before that. */
	async whenConnected(): Promise<void> {
		while (!this.connected) {
			if (this.isShut) throw new CalledOff();
			await new Promise<void>((resolve, reject) => this.waiting.add({ resolve, reject }));
		}
	}

	async close(): Promise<void> {
		this.isShut = true;
		this.cancelReopen();
		clearTimeout(this.pingTimeout);
		if (this.connected) {
			for (const id of this.subscriptions.keys()) this.write({ msg: 'unsub', id });
		}
		this.subscriptions.clear();

		const { connection, attempt } = this;
		this.connection = undefined;
		this.attempt = undefined;
		const end = new CalledOff();
		attempt?.reject(end);
		this.failRequests(end);
		for (const { reject } of this.waiting) reject(end);
		this.waiting.clear();

		if (!connection) return;
		const event = await closeConnection(connection);
		// By now the socket may have been opened anew, and a "close" would be taken for the new connection's.
		if (!this.connection) this.emit('close', event);
	}

	async checkAndReopen(): Promise<WebSocket | undefined> {
		if (this.connected || this.isShut) return undefined;
		this.cancelReopen();
		return this.open();
	}

	/** Doesn't wait any longer for the next attempt to open. */
	hurry(): void {
		if (this.openTimeout) this.checkAndReopen().catch(() => {});
	}

	/**
	 * For after a change of networks: an attempt that has begun on the last one would hang for long, or has failed there, and
	 * so would requests.
	 */
	restartOpening(): void {
		if (!this.attempt && !this.openTimeout) return;
		this.hasBeenSilent = true;
		this.cancelReopen();
		this.connect().catch(() => this.reopen());
	}

	reopen(): void {
		if (this.isShut) return;
		this.openTimeout ??= setTimeout(() => {
			this.openTimeout = undefined;
			this.open().catch(error => {
				this.logger.error(`[ddp] Reopen error: ${reasonOf(error)}`);
				this.reopen();
			});
		}, this.config.reopen);
	}

	reopenNow(): Promise<void> {
		if (this.isShut) return Promise.resolve();
		this.reopenPromise ??= this.replaceConnection().finally(() => {
			this.reopenPromise = undefined;
		});
		return this.reopenPromise;
	}

	/**
	 * Whether the server answers a ping now. A slow network has the time that it needs, and again as long after each sign of
	 * life: the next connection would be as slow, and what is given up with this one would never get through. A connection
	 * that has taken the place of a dead one meanwhile is alive, whoever has asked for it.
	 */
	probe(timeout = 2000): Promise<boolean> {
		const { connection } = this;
		if (connection?.readyState !== OPEN_STATE) return Promise.resolve(false);
		return new Promise(resolve => {
			const finish = (isAlive: boolean) => {
				clearTimeout(timer);
				for (const event of SIGNS_OF_LIFE) this.off(event, answered);
				resolve(isAlive);
			};
			const answered = () => finish(true);
			const begun = Date.now();
			const expire = () => {
				const left = Math.max(begun, this.lastPing) + Math.max(timeout, 2 * this.roundTrip) - Date.now();
				if (left > 0) timer = setTimeout(expire, left);
				else finish(false);
			};
			let timer: ReturnType<typeof setTimeout> | undefined;
			expire();
			for (const event of SIGNS_OF_LIFE) this.on(event, answered);
			try {
				connection.send(JSON.stringify({ msg: 'ping' }));
			} catch {
				finish(false);
			}
		});
	}

	/** Sends a request as soon as the socket is connected, and resolves with its reply. */
	async send(frame: RequestFrame): Promise<Frame> {
		if (!this.connection) throw new Error('[ddp] sending without open connection');
		// Without a pause when it is connected: frames keep the order in which they were asked for.
		if (!this.connected) await this.whenConnected();
		const id = ('id' in frame && frame.id) || `ddp-${this.sent}`;
		if (frame.msg === 'sub') this.subscriptions.set(id, this.subscription(id, frame.name, frame.params));
		return new Promise((resolve, reject) => {
			this.requests.add({ id, sentAt: Date.now(), resolve, reject });
			this.write({ ...frame, id });
		});
	}

	/** Sends a ping after the interval, and the next one after its pong. */
	ping(): void {
		clearTimeout(this.pingTimeout);
		this.pingTimeout = setTimeout(() => {
			this.failOverdueRequests();
			// The device has slept meanwhile, and networks forget connections without a word.
			if (!this.alive()) return void this.checkAfterSleep();
			const sentAt = Date.now();
			// From then on it counts as lost, and nothing goes out on it.
			const end = this.lastPing + 2 * this.config.ping + 1;
			const answered = () => {
				const duration = Date.now() - sentAt;
				// Otherwise the device has slept meanwhile.
				if (duration < this.config.ping) this.roundTrip = duration;
				this.ping();
			};
			this.once('pong', answered);
			this.pingTimeout = setTimeout(() => {
				this.off('pong', answered);
				if (!this.alive()) this.reopen();
				// The server may be heard again before that, and the connection then stays.
				this.ping();
			}, end - sentAt);
			this.write({ msg: 'ping' });
		}, this.config.ping);
	}

	private async checkAfterSleep(): Promise<void> {
		if (await this.probe(Math.min(SLEEP_PROBE, this.config.ping))) this.ping();
		else await this.reopenNow();
	}

	/** A result that is false, 0, null or empty comes as the whole reply; callers test for the value they expect. */
	async call(method: string, ...params: unknown[]): Promise<unknown> {
		try {
			const reply = await this.send({ msg: 'method', method, params });
			return reply.result || reply;
		} catch (error) {
			this.logger.error(`[ddp] Call error: ${reasonOf(error)}`);
			throw error;
		}
	}

	async login(credentials: object): Promise<LoginResult> {
		const result = await this.call('login', loginParams(credentials));
		if (!isLoginResult(result)) throw new Error('[ddp] The server sent no login');
		this.resume = result;
		void this.subscribeAll();
		this.emit('login', result);
		return result;
	}

	async logout(): Promise<unknown> {
		this.resume = undefined;
		await this.unsubscribeAll();
		return this.call('logout');
	}

	/**
	 * Resolves with nothing when the server refuses. The subscription is kept, and asked for again after the next login.
	 * One whose answer got lost with the connection is as good as confirmed: that login brings it.
	 */
	async subscribe(
		name: string,
		params: readonly unknown[],
		listener?: Listener,
		id?: string
	): Promise<Subscription | undefined> {
		this.logger.info(`[ddp] Subscribe to ${name}`);
		const confirming = this.confirm({ msg: 'sub', id, name, params });
		this.subscribing.add(confirming);
		const confirmed = await confirming;
		this.subscribing.delete(confirming);
		if (!confirmed) return undefined;
		const subscription = {
			...this.subscription(confirmed, name, params),
			onEvent: (added: Listener) => this.on(name, added)
		};
		if (listener) subscription.onEvent(listener);
		// It may have been given up while the answer was on its way.
		if (this.subscriptions.has(confirmed)) this.subscriptions.set(confirmed, subscription);
		return subscription;
	}

	/** Resolves once the server has answered all that it was asked for by now: from then on no event is missed. */
	async whenSubscribed(): Promise<void> {
		await Promise.all(this.subscribing);
	}

	/** What the server already sends on this connection goes on. It would pass over an id that is in use, without a word. */
	async subscribeAll(): Promise<void> {
		const missing = [...this.subscriptions.values()].filter(({ id }) => !this.confirmed.has(id));
		await Promise.all(missing.map(({ id, name, params }) => this.subscribe(name, params, undefined, id)));
	}

	isSubscribed(name: string, key: string): boolean {
		const recorded = [...this.subscriptions.values()];
		return recorded.some(one => one.name === name && one.params[0] === key && this.confirmed.has(one.id));
	}

	async unsubscribe(id: string): Promise<unknown> {
		if (!this.subscriptions.delete(id)) return Promise.reject(id);
		this.confirmed.delete(id);
		try {
			const reply = await this.send({ msg: 'unsub', id });
			return reply.result ?? reply.subs;
		} catch (error) {
			this.logger.error(`[ddp] Unsubscribe error: ${reasonOf(error)}`);
			throw error;
		}
	}

	async unsubscribeAll(): Promise<void> {
		await Promise.all([...this.subscriptions.keys()].map(id => this.unsubscribe(id)));
	}

	onEvent(event: string, listener: Listener): void {
		this.on(event, listener);
	}

	/** The id under which the server sends the stream, or nothing when it refuses. */
	private async confirm(frame: Extract<RequestFrame, { msg: 'sub' }>): Promise<string | undefined> {
		try {
			const { subs, id } = await this.send(frame);
			return subs ? id : undefined;
		} catch (error) {
			this.logger.error(`[ddp] Subscribe error: ${reasonOf(error)}`);
			const isRefused = !(error instanceof Error);
			return isRefused ? undefined : [...this.subscriptions.values()].find(({ params }) => params === frame.params)?.id;
		}
	}

	private subscription(id: string, name: string, params: readonly unknown[]): Subscription {
		return { id, name, params, unsubscribe: () => this.unsubscribe(id) };
	}

	/** Opens a new connection in the place of the current one. */
	private connect(): Promise<WebSocket> {
		let connection: WebSocket;
		try {
			connection = openWebSocket(this.host, requestHeaders(this.host));
		} catch (error) {
			this.logger.error(`[ddp] Can't create a connection: ${reasonOf(error)}`);
			return Promise.reject(error);
		}
		if (this.connection) {
			this.hasBeenSilent ||= this.connection.readyState === OPEN_STATE;
			void closeConnection(this.connection);
		}
		clearTimeout(this.pingTimeout);
		this.failRequests();
		this.confirmed.clear();
		this.connection = connection;

		const superseded = this.attempt;
		const promise = this.settingUp(connection);
		superseded?.resolve(promise);

		const { hasBeenSilent } = this;
		this.hasBeenSilent = false;
		this.emit('connecting', hasBeenSilent);
		return promise;
	}

	/** Resolves once the server has accepted the connection. */
	private settingUp(connection: WebSocket): Promise<WebSocket> {
		const opening = new Promise<WebSocket>((resolve, reject) => {
			this.attempt = { resolve, reject };
		});
		this.opening = opening;
		const limit = setTimeout(() => {
			this.hasBeenSilent = true;
			this.giveUp(connection, '[ddp] The server did not answer');
		}, 2 * this.config.ping);
		const settled = () => clearTimeout(limit);
		opening.then(settled, settled);

		connection.onopen = () => {
			this.lastPing = Date.now();
			this.write({ msg: 'connect', version: '1', support: ['1', 'pre2', 'pre1'] });
		};
		connection.onmessage = ({ data }) => this.receive(connection, data);
		connection.onerror = event => {
			// Only devices say what went wrong; callers look for the server's status in it.
			const reason = 'message' in event && String(event.message);
			if (this.attempt) this.giveUp(connection, reason || '[ddp] The connection failed');
		};
		connection.onclose = event => this.lost(connection, event);
		return opening;
	}

	private giveUp(connection: WebSocket, reason: string): void {
		if (connection !== this.connection) return;
		this.attempt?.reject(new Error(reason));
		void closeConnection(connection);
		this.lost(connection, {});
	}

	private lost(connection: WebSocket, event: Partial<CloseEvent>): void {
		if (connection !== this.connection) return;
		clearTimeout(this.pingTimeout);
		this.attempt?.reject(new Error('[ddp] The connection closed'));
		this.attempt = undefined;
		this.failRequests();
		this.emit('close', event);
		if (event.code !== OWN_CLOSE) this.reopen();
		this.logger.info(`[ddp] Close (${event.code})`);
	}

	private async replaceConnection(): Promise<void> {
		this.cancelReopen();
		this.lastPing = 0;
		this.failRequests();
		this.emit('disconnected');
		// A failed attempt is a lost connection like any other, and followed by the next one.
		this.connect().catch(() => this.reopen());
		await withLimit(
			this.whenConnected().catch(() => {}),
			REOPEN_NOW_LIMIT
		);
	}

	private receive(connection: WebSocket, text: unknown): void {
		if (connection !== this.connection) return;
		const openedAt = this.lastPing;
		this.lastPing = Date.now();
		let frame: Frame;
		try {
			frame = parseFrame(text);
		} catch (error) {
			this.logger.error(`[ddp] JSON parse error: ${reasonOf(error)}`);
			return;
		}
		this.logger.debug(`[ddp] messages received: ${nameFrame(frame)}`);

		const { attempt } = this;
		const isAccepted = frame.msg === 'connected' && attempt !== undefined;
		if (isAccepted) {
			this.session = String(frame.session ?? '');
			this.roundTrip = this.lastPing - openedAt;
			this.attempt = undefined;
		}
		this.publish(frame.collection, frame);
		this.answer(connection, frame);
		this.publish(frame.msg, frame);
		this.publish(frame.id, frame);
		// A listener may have closed or replaced the connection by now.
		if (isAccepted && connection === this.connection) {
			this.ping();
			this.emit('open');
		}
		if (isAccepted) attempt.resolve(connection);
		if (this.waiting.size && this.connected) {
			for (const { resolve } of this.waiting) resolve();
			this.waiting.clear();
		}
	}

	/** What a frame means to the socket itself. */
	private answer(connection: WebSocket, frame: Frame): void {
		const { msg, id, result, error } = frame;
		if (msg === 'ping') this.write({ msg: 'pong' });
		else if (msg === 'failed') this.giveUp(connection, '[ddp] The server speaks another version');
		else if (msg === 'nosub') {
			if (id) this.confirmed.delete(id);
			this.settle(id, frame);
		} else if (msg === 'error') this.settle(frame.offendingMessage?.id, { error: frame });
		else if (msg === 'result') {
			const reply = { id, result, error };
			this.settle(id, reply);
			this.publish(id, reply);
		} else if (msg === 'ready' && Array.isArray(frame.subs)) {
			for (const sub of frame.subs) {
				this.confirmed.add(sub);
				this.settle(sub, frame);
				this.publish(sub, frame);
			}
		}
	}

	private settle(id: unknown, reply: Frame): void {
		for (const request of this.requests) {
			if (request.id !== id) continue;
			this.requests.delete(request);
			if (reply.error) request.reject(reply.error);
			else request.resolve({ ...reply, id: request.id });
		}
	}

	private publish(event: unknown, frame: Frame): void {
		if (typeof event === 'string' && event && !OWN_EVENTS.has(event)) this.emit(event, frame);
	}

	private write(frame: Readonly<Record<string, unknown>>): void {
		this.sent++;
		this.logger.debug(`[ddp] sending message: ${nameFrame(frame)}`);
		try {
			this.connection?.send(JSON.stringify(frame));
		} catch {
			this.logger.error('[ddp] send without open connection');
		}
	}

	/** No later connection brings the replies of an earlier one. */
	private failRequests(reason: Error = new NoAnswerError()): void {
		for (const { reject } of this.requests) reject(reason);
		this.requests.clear();
	}

	private failOverdueRequests(): void {
		for (const request of this.requests) {
			if (Date.now() - request.sentAt <= Silence.USUAL) continue;
			this.requests.delete(request);
			request.reject(new NoAnswerError());
		}
	}

	private cancelReopen(): void {
		clearTimeout(this.openTimeout);
		this.openTimeout = undefined;
	}
}

export const hostToWS = (host: string, useSsl = false): string =>
	`${useSsl ? 'wss' : 'ws'}://${host.replace(/^https?:\/\//i, '')}`;

/** Closes a connection whose events no longer count, and resolves with its end or when that takes too long. */
async function closeConnection(connection: WebSocket): Promise<Partial<CloseEvent>> {
	if (connection.readyState === CLOSED_STATE) return { code: OWN_CLOSE };
	const closed = new Promise<Partial<CloseEvent>>(resolve => {
		// A device can't close a connection before it is open.
		connection.onopen = () => connection.close(OWN_CLOSE);
		connection.onmessage = null;
		connection.onerror = null;
		connection.onclose = resolve;
	});
	try {
		connection.close(OWN_CLOSE);
	} catch {
		return { code: OWN_CLOSE };
	}
	return (await withLimit(closed, CLOSE_LIMIT)) ?? { code: OWN_CLOSE };
}
