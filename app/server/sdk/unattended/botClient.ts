/*
 * Extends the chat client for a user without a person behind it. Incoming messages travel from one
 * shared subscription through a shape check, then through a queue that drops unwanted ones, and
 * finally to the caller's callback. Rooms may be given by name or id: each is resolved to an id
 * first, and the joined ids are kept here to refuse a second join or a needless leave. The
 * constructor swaps the named look-ups for remembering versions, which the other methods then use
 * without knowing it.
 */
import * as v from 'valibot';
import { check, checkOrThrow, time } from '@/lib/schema';
import { type ClientOptions, CorvaneChatClient } from '../client';
import type { DDPDriver } from '../driver';
import type { Frame } from '../frames';
import { reasonOf } from '../logger';
import type { Subscription } from '../socket';
import { rememberAnswers } from './rememberAnswers';

interface BotOptions extends ClientOptions {
	readonly integrationId?: string;
	/** The names of the look-ups whose answers are kept for an hour. */
	readonly cachedMethods?: readonly string[];
}

interface ResponseOptions {
	/** To be joined first, unless the bot answers in all public rooms anyway. */
	readonly rooms?: readonly string[];
	readonly allPublic?: boolean;
	/** Direct messages, customers' chats and messages that have been edited are left out unless asked for. */
	readonly dm?: boolean;
	readonly livechat?: boolean;
	readonly edited?: boolean;
}

/**
 * Each entry must match a method's name exactly, since the constructor finds them by these
 * strings; a name that fits no method is passed over silently.
 */
const LOOKUPS = [
	'channelInfo',
	'privateInfo',
	'getRoomIdByNameOrId',
	'getRoomId',
	'getRoomName',
	'getRoomNameById',
	'getDirectMessageRoomId'
];

const STREAM = 'stream-room-messages';

/** The realtime connection brings dates as records. */
const sentAt = v.looseObject({ $date: time });

const botMessage = v.looseObject({
	_id: v.string(),
	rid: v.string(),
	msg: v.optional(v.string()),
	u: v.optional(v.looseObject({ _id: v.string(), username: v.optional(v.string()) })),
	ts: v.optional(sentAt),
	editedAt: v.optional(v.unknown())
});

type BotMessage = v.InferOutput<typeof botMessage>;

/**
 * Gets either an error alone, or null followed by the message, so the error has to be tested
 * first.
 */
type BotCallback = (error: unknown, message?: BotMessage, meta?: object) => void;

const foundRoom = v.looseObject({ roomId: v.string() });
const roomOfType = v.looseObject({ room: v.looseObject({ t: v.string() }) });
const createdRoom = v.looseObject({ _id: v.string() });

/** A client for automated users: it joins rooms, hears what is written there and answers. */
export class BotClient extends CorvaneChatClient {
	/** Of the last message passed on. */
	lastReadTime = new Date(-8.64e15);
	joinedIds: string[] = [];
	readonly integrationId?: string;
	private messages?: Promise<Subscription | undefined>;

	constructor({ integrationId, cachedMethods = LOOKUPS, ...options }: BotOptions) {
		super(options);
		this.integrationId = integrationId;
		for (const name of cachedMethods) {
			const lookUp: unknown = Reflect.get(this, name);
			// The wrapper becomes a property of the instance and hides the class's method, so
			// inner calls such as this.getRoomIdByNameOrId go through it too. Binding keeps "this"
			// intact once the method is detached.
			if (typeof lookUp === 'function') Object.assign(this, { [name]: rememberAnswers(lookUp.bind(this)) });
		}
	}

	override async connect(callback?: (error: unknown, client: unknown) => void): Promise<DDPDriver> {
		try {
			const driver = await super.connect();
			callback?.(null, driver);
			return driver;
		} catch (error) {
			// The error goes to the callback and is thrown as well, so a caller who passes a
			// callback still has to handle the rejection.
			callback?.(error, this);
			throw error;
		}
	}

	override unsubscribeAll(): Promise<void> {
		// Without this, the next subscribeToMessages would hand out the subscription that has just
		// been ended.
		this.messages = undefined;
		return super.unsubscribeAll();
	}

	/** All messages of the rooms in which the bot is. */
	async subscribeToMessages(): Promise<Subscription | undefined> {
		// The promise is stored, not its result, so calls that overlap share one subscription.
		this.messages ??= this.subscribe(STREAM, '__my_messages__');
		const subscription = await this.messages;
		// A refusal is not kept, so a later call asks again.
		if (!subscription) this.messages = undefined;
		return subscription;
	}

	async reactToMessages(callback: BotCallback): Promise<void> {
		const subscription = await this.subscribeToMessages();
		if (!subscription) throw new Error('[driver] The workspace refuses its messages');
		subscription.onEvent?.(({ fields }: Frame) => {
			// Also catches what the callback itself throws; that error is logged and then handed
			// to the same callback.
			try {
				const message = check(botMessage, fields?.args?.[0], STREAM);
				if (message) callback(null, message as BotMessage, {});
				else callback(new Error('Message handler fired on event without message or meta data'));
			} catch (error) {
				this.logger.error(`[driver] Message handler err: ${reasonOf(error)}`);
				callback(error);
			}
		});
	}

	/** Passes on what others write, in the order of writing and nothing twice. */
	async respondToMessages(callback: BotCallback, options: ResponseOptions = {}): Promise<void> {
		const { rooms = [], allPublic } = options;
		// Rooms are joined only while the bot is in none, as joining one again would be refused.
		if (!allPublic && !this.joinedIds.length && rooms.length) {
			// A failed join is only logged and listening starts anyway; the joins already under
			// way for the other rooms carry on.
			await this.joinRooms(rooms).catch(error => {
				this.logger.error(`[driver] Failed to join configured rooms (${rooms.join(', ')}): ${reasonOf(error)}`);
			});
		}
		// One after the other: a look-up may take longer than the next one.
		let earlier = Promise.resolve();
		await this.reactToMessages((error, message, meta) => {
			if (error || !message) {
				this.logger.error(`[driver] Unable to receive: ${reasonOf(error)}`);
				callback(error);
				return;
			}
			// Without this the bot would hear its own answers and could go on answering itself
			// forever.
			if (message.u?._id === this.userId) return;
			// The catch at the end of each link keeps the chain alive, so one failing message
			// doesn't block those after it. The callback's own promise isn't awaited: the calls
			// are in order, but slow answers may still overlap.
			earlier = earlier
				.then(async () => {
					if (await this.isWanted(message, options)) callback(null, message, meta);
				})
				.catch(failure => this.logger.error(`[driver] Message handler err: ${reasonOf(failure)}`));
		});
	}

	override async getRoomId(nameOrId: string): Promise<string> {
		return checkOrThrow(foundRoom, await this.getRoomIdByNameOrId(nameOrId), 'chat.getRoomIdByNameOrId').roomId;
	}

	override async joinRoom({ rid }: { readonly rid: string }): Promise<string> {
		// Resolving first makes a name and its id count as the same room: after joining "help",
		// joining "HELP" is refused.
		const id = await this.getRoomId(rid);
		if (this.joinedIds.includes(id)) throw this.failed('[driver] Join room failed, already joined');
		await super.joinRoom({ rid: id });
		// Noted only after the join has succeeded, so a failed one can be tried again.
		this.joinedIds.push(id);
		return id;
	}

	override async leaveRoom(nameOrId: string): Promise<string> {
		const id = await this.getRoomId(nameOrId);
		if (!this.joinedIds.includes(id)) {
			throw this.failed(`[driver] Leave room failed, bot has not joined ${nameOrId}`);
		}
		await super.leaveRoom(id);
		// The id stays on the list if leaving fails, because the line above throws first.
		this.joinedIds = this.joinedIds.filter(joined => joined !== id);
		return id;
	}

	joinRooms(rooms: readonly string[]): Promise<string[]> {
		// The ids come back in the order of the rooms given, and the first failure rejects the
		// whole.
		return Promise.all(rooms.map(rid => this.joinRoom({ rid })));
	}

	sendToRoomId(content: string | object, rooms: string | readonly string[]): Promise<unknown> {
		// One room gives a single result, a list gives an array of results in the same order.
		if (typeof rooms === 'string') return this.sendMessage(content, rooms);
		return Promise.all(rooms.map(rid => this.sendMessage(content, rid)));
	}

	async sendToRoom(content: string | object, name: string): Promise<unknown> {
		return this.sendToRoomId(content, await this.getRoomId(name));
	}

	async sendDirectToUser(content: string | object, username: string): Promise<unknown> {
		return this.sendToRoomId(content, await this.getDirectMessageRoomId(username));
	}

	async getDirectMessageRoomId(username: string): Promise<string> {
		return checkOrThrow(createdRoom, await this.createDirectMessage(username), 'im.create')._id;
	}

	private async isWanted(
		{ rid, ts, editedAt }: BotMessage,
		{ dm, livechat, edited }: ResponseOptions
	): Promise<boolean> {
		const type = await this.typeOf(rid);
		// An unknown type matches neither case, so the message goes through. Leaving here keeps
		// lastReadTime untouched by messages that are not passed on.
		if ((type === 'd' && !dm) || (type === 'l' && !livechat)) return false;
		const time = ts ? new Date(ts.$date) : new Date();
		// With lastReadTime at 12:00:05, a message from 12:00:04 is dropped and another from
		// 12:00:05 is kept. This comparison and the update below rely on messages being handled
		// one at a time.
		if ((editedAt && !edited) || time < this.lastReadTime) return false;
		this.lastReadTime = time;
		return true;
	}

	/** Nothing when it can't be told; better to answer once too often then than never. */
	private async typeOf(rid: string): Promise<string | undefined> {
		try {
			return checkOrThrow(roomOfType, await this.rooms.info({ rid }), 'rooms.info').room.t;
		} catch {
			return undefined;
		}
	}

	private failed(reason: string): Error {
		// Logs and returns the error instead of throwing it, so that the throw stays visible where
		// the method ends.
		this.logger.error(reason);
		return new Error(reason);
	}
}
