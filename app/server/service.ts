import { random } from '@/lib/random';
import { store } from '@/store/holder';
import './httpIdentity';
import { toEJSON } from './ejson';
import { isServerAtLeast } from './isServerAtLeast';
import { CorvaneChatClient } from './sdk/client';
import type { StreamHandle } from './sdk/driver';
import type { Listener } from './sdk/emitter';
import type { Params } from './sdk/restClient';
import type { Subscription } from './sdk/socket';
import { type Cancelled, type TwoFactorAnswer, twoFactorHeaders, withSecondFactor } from './twoFactor';

/** How long the app's own connection waits before it opens again after a loss. */
const REOPEN_DELAY = 5000;

export const isSsl = (address: string): boolean => !address.includes('http://');

/** A client of its own, for a workspace that isn't the one in use. */
export const createClient = (host: string, reopen?: number): CorvaneChatClient =>
	new CorvaneChatClient({ host, protocol: 'ddp', useSsl: isSsl(host), reopen });

/**
 * Every call to the workspace in use. There is one client at a time, and a call goes to the one of that moment. The
 * caller names the type of the answer.
 */
class ServerCallService {
	private sdk: CorvaneChatClient | null = null;

	get current(): CorvaneChatClient | null {
		return this.sdk;
	}

	/** Doesn't close the client before this one. */
	initialize(host: string): CorvaneChatClient {
		this.sdk = createClient(host, REOPEN_DELAY);
		return this.sdk;
	}

	/** There is no client from now on, so no call goes to one that is closing. Resolves once it has closed. */
	async disconnect(): Promise<null> {
		const client = this.sdk;
		this.sdk = null;
		await client?.disconnect();
		return null;
	}

	async get<Reply = unknown>(endpoint: string, params?: Params): Promise<Reply> {
		return (await this.client().get(endpoint, params)) as Reply;
	}

	/** Asks the user for a code when the workspace wants one. */
	async post<Reply = unknown>(endpoint: string, body?: object): Promise<Partial<Reply>> {
		return (await withSecondFactor(this.posting(endpoint, body))) as Partial<Reply>;
	}

	/** Always over the realtime connection. A result that is false, 0, null or empty comes inside the whole reply. */
	async methodCall<Result = unknown>(method: string, ...params: unknown[]): Promise<Result | Cancelled> {
		const client = this.client();
		const encoded = params.map(toEJSON);
		const call = (answer?: TwoFactorAnswer) => client.methodCall(method, ...encoded, ...(answer ? [answer] : []));
		return (await withSecondFactor(call)) as Result | Cancelled;
	}

	/** Over REST or the realtime connection, as the workspace has it set. */
	async methodCallWrapper<Result = unknown>(method: string, ...params: unknown[]): Promise<Result | Cancelled> {
		const { settings, login } = store.getState();
		if (!settings.API_Use_REST_For_DDP_Calls) return this.methodCall<Result>(method, ...params);

		const body = { message: JSON.stringify({ msg: 'method', id: random(10), method, params: toEJSON(params) }) };
		// Without a user the workspace's reply comes as it is, and its callers look at `success`.
		if (!Object.keys(login.user).length) return (await this.post(`method.callAnon/${method}`, body)) as Result;
		const post = this.posting(`method.call/${method}`, body);
		return (await withSecondFactor(async answer => resultOf(await post(answer)))) as Result | Cancelled;
	}

	async subscribe(stream: string, key: string, ...args: unknown[]): Promise<Subscription | undefined> {
		return this.client().subscribe(stream, key, ...args);
	}

	/** Subscribes once for the life of the client, however often it is asked: for what runs after every login. */
	async subscribeOnce(stream: string, key: string): Promise<void> {
		await this.client().ddp.subscribeOnce(stream, key);
	}

	async subscribeRaw(...args: Parameters<CorvaneChatClient['subscribeRaw']>): Promise<Subscription | undefined> {
		return this.client().subscribeRaw(...args);
	}

	async subscribeRoom(rid: string): Promise<(Subscription | undefined)[]> {
		const events = [
			isServerAtLeast('4.0.0') ? 'user-activity' : 'typing',
			'deleteMessage',
			'deleteMessageBulk',
			'messagesRead',
			...(isServerAtLeast('5.0.0') ? ['videoconf'] : [])
		];
		return Promise.all([
			this.subscribe('stream-room-messages', rid, rid),
			...events.map(event => this.subscribe('stream-notify-room', `${rid}/${event}`, rid))
		]);
	}

	async unsubscribe(subscription: Pick<Subscription, 'id'>): Promise<unknown> {
		return this.client().unsubscribe(subscription);
	}

	async onStreamData(event: string, listener: Listener): Promise<StreamHandle> {
		return this.client().onStreamData(event, listener);
	}

	private client(): CorvaneChatClient {
		if (!this.sdk) throw new Error('No workspace is connected');
		return this.sdk;
	}

	/** Stays with the client of this moment: a code must not reach the workspace that the user has switched to. */
	private posting(endpoint: string, body?: object): (answer?: TwoFactorAnswer) => Promise<unknown> {
		const client = this.client();
		return answer => client.post(endpoint, body, true, undefined, { extraHeaders: answer && twoFactorHeaders(answer) });
	}
}

export const Sdk = new ServerCallService();

/** A method called over REST succeeds as a request even when it fails; what became of it stands in the reply's text. */
function resultOf(reply: unknown): unknown {
	const { message } = reply as { readonly message: string };
	const envelope = JSON.parse(message) as { readonly error?: unknown; readonly result?: unknown } | null;
	if (envelope?.error) throw envelope.error;
	return envelope?.result;
}
