import { random } from '@/lib/random';
import { inTime } from '@/lib/withLimit';
import { store } from '@/store/holder';
import { toEJSON } from './ejson';
import { isServerAtLeast } from './isServerAtLeast';
import type { CorvaneChatClient } from './sdk/client';
import type { StreamHandle } from './sdk/driver';
import type { Listener } from './sdk/emitter';
import type { Params } from './sdk/restClient';
import type { Subscription } from './sdk/socket';
import { type Cancelled, type TwoFactorAnswer, twoFactorHeaders, withSecondFactor } from './twoFactor';

/** The ways to call a workspace. The caller names the type of the answer. */
export abstract class ServerCalls {
	/** Asked once for each call, before it waits for anything. */
	protected abstract clientOfNow(): CorvaneChatClient;

	readonly get = async <Reply = unknown>(endpoint: string, params?: Params): Promise<Reply> =>
		(await this.clientOfNow().get(endpoint, params)) as Reply;

	/** Asks the user for a code when the workspace wants one. The limit, in milliseconds, is for each answer. */
	async post<Reply = unknown>(endpoint: string, body?: object, limit?: number): Promise<Partial<Reply>> {
		return (await withSecondFactor(this.posting(endpoint, body, limit))) as Partial<Reply>;
	}

	/** Always over the realtime connection. A result that is false, 0, null or empty comes inside the whole reply. */
	async methodCall<Result = unknown>(method: string, ...params: unknown[]): Promise<Result | Cancelled> {
		const client = this.clientOfNow();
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
		return this.clientOfNow().subscribe(stream, key, ...args);
	}

	/** Subscribes once for the life of the client, however often it is asked: for what runs after every login. */
	async subscribeOnce(stream: string, key: string): Promise<void> {
		await this.clientOfNow().ddp.subscribeOnce(stream, key);
	}

	async subscribeRaw(...args: Parameters<CorvaneChatClient['subscribeRaw']>): Promise<Subscription | undefined> {
		return this.clientOfNow().subscribeRaw(...args);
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
		return this.clientOfNow().unsubscribe(subscription);
	}

	async onStreamData(event: string, listener: Listener): Promise<StreamHandle> {
		return this.clientOfNow().onStreamData(event, listener);
	}

	/** Stays with the client of this moment: a code must not reach the workspace that the user has switched to. */
	private posting(endpoint: string, body?: object, limit?: number): (answer?: TwoFactorAnswer) => Promise<unknown> {
		const client = this.clientOfNow();
		return answer => {
			const post = (signal?: AbortSignal) =>
				client.post(endpoint, body, true, undefined, { extraHeaders: answer && twoFactorHeaders(answer), signal });
			return limit ? inTime(limit, post) : post();
		};
	}
}

/** A method called over REST succeeds as a request even when it fails; what became of it stands in the reply's text. */
function resultOf(reply: unknown): unknown {
	const { message } = reply as { readonly message: string };
	const envelope = JSON.parse(message) as { readonly error?: unknown; readonly result?: unknown } | null;
	if (envelope?.error) throw envelope.error;
	return envelope?.result;
}
