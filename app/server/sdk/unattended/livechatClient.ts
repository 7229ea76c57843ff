/*
 * Joins the visitor's REST requests, which it inherits, with a realtime connection held by a
 * driver of its own. The visitor should be registered before connecting, because the stored
 * credentials are sent as soon as the connection stands. Subscriptions to streams and rooms read
 * the token at the moment of the call. Most realtime methods hand straight on to the driver; the
 * three chat listeners share one path that subscribes to a room and picks out events by type.
 */
import { type ClientOptions, requireKnownProtocol } from '../client';
import { DDPDriver, type StreamHandle } from '../driver';
import type { Listener } from '../emitter';
import type { Frame } from '../frames';
import { defaultLogger } from '../logger';
import type { Subscription } from '../socket';
import { ApiLivechat } from './livechatApi';

/** What becomes of a chat, by the type of its event and the field that tells. */
const CHAT_EVENTS = { agentData: 'data', agentStatus: 'status', queueData: 'data' } as const;

/**
 * Taken from the table's keys, so a new kind of event needs only an entry there and a method that
 * follows it.
 */
type ChatEvent = keyof typeof CHAT_EVENTS;

/** The visitor's side of a customer chat. The token takes the place of a login. */
export class LivechatClient extends ApiLivechat {
	readonly livechatStream = 'stream-livechat-room';
	private readonly driver: DDPDriver;

	constructor({ protocol = 'ddp', client, ...options }: ClientOptions) {
		// Checked before anything is built, so an unknown protocol leaves no half-made client
		// behind.
		requireKnownProtocol(protocol);
		super({ host: options.host, client, logger: defaultLogger });
		// The driver gets the remaining options, host included, but neither client nor protocol,
		// which were taken out above.
		this.driver = new DDPDriver({ ...options, logger: defaultLogger });
	}

	async connect(): Promise<unknown> {
		await this.driver.connect();
		// Needs the open connection, hence the await before it. The result is that of the set-up
		// call, not the driver.
		return this.setUpConnection();
	}

	/** Ties the connection to the visitor, who counts as gone when it closes. */
	setUpConnection(): Promise<unknown> {
		// Sends a copy of the credentials as they are now; after registering on an open
		// connection, call this again to tie it to the new visitor.
		return this.driver.methodCall('livechat:setUpConnection', { ...this.credentials });
	}

	disconnect(): Promise<void> {
		return this.driver.disconnect();
	}

	subscribe(stream: string, key: string): Promise<Subscription | undefined> {
		return this.driver.subscribe(stream, key, this.pass());
	}

	subscribeRoom(rid: string): Promise<(Subscription | undefined)[]> {
		return this.driver.subscribeRoom(rid, this.pass());
	}

	subscribeNotifyAll(): Promise<(Subscription | undefined)[]> {
		return this.driver.subscribeNotifyAll();
	}

	subscribeLoggedNotify(): Promise<(Subscription | undefined)[]> {
		return this.driver.subscribeLoggedNotify();
	}

	subscribeNotifyUser(): Promise<(Subscription | undefined)[]> {
		return this.driver.subscribeNotifyUser();
	}

	unsubscribe(subscription: Pick<Subscription, 'id'>): Promise<unknown> {
		return this.driver.unsubscribe(subscription);
	}

	unsubscribeAll(): Promise<void> {
		return this.driver.unsubscribeAll();
	}

	/**
	 * The parameters are borrowed from the driver's method, so the two signatures can't drift
	 * apart.
	 */
	onMessage(...args: Parameters<DDPDriver['onMessage']>): StreamHandle {
		return this.driver.onMessage(...args);
	}

	onTyping(...args: Parameters<DDPDriver['onTyping']>): StreamHandle {
		return this.driver.onTyping(...args);
	}

	onStreamData(event: string, listener: Listener): StreamHandle {
		return this.driver.onStreamData(event, listener);
	}

	onAgentChange(rid: string, callback: (agent: unknown) => void): Promise<StreamHandle> {
		return this.follow(rid, 'agentData', callback);
	}

	onAgentStatusChange(rid: string, callback: (status: unknown) => void): Promise<StreamHandle> {
		return this.follow(rid, 'agentStatus', callback);
	}

	onQueuePositionChange(rid: string, callback: (place: unknown) => void): Promise<StreamHandle> {
		return this.follow(rid, 'queueData', callback);
	}

	notifyVisitorTyping(rid: string, username: string, isTyping: boolean): Promise<unknown> {
		// Typing is reported with the token, as there is no logged-in user to vouch for the
		// visitor.
		return this.driver.notifyVisitorTyping(rid, username, isTyping, this.token);
	}

	private async follow(rid: string, type: ChatEvent, callback: (value: unknown) => void): Promise<StreamHandle> {
		// Awaited first, so a subscription that fails rejects here and leaves no listener behind.
		await this.subscribe(this.livechatStream, rid);
		return this.driver.onStreamData(this.livechatStream, ({ fields }: Frame) => {
			// An event without arguments becomes an empty record, whose missing type matches
			// nothing, so it is skipped instead of throwing.
			const event = (fields?.args?.[0] ?? {}) as Readonly<Record<string, unknown>>;
			// For "agentStatus", an event { type: "agentStatus", status: "away" } calls back with
			// "away"; for "queueData" the value comes from the data field instead.
			if (event.type === type) callback(event[CHAT_EVENTS[type]]);
		});
	}

	/** Workspaces look for the token under this name or that. */
	private pass(): object {
		// Built for each call, so a subscription made after registering carries the new token.
		return { token: this.token, visitorToken: this.token };
	}
}
