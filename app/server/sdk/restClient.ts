import * as v from 'valibot';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { CalledOff } from '@/lib/waits/CalledOff';
import { askAnewForPictures } from '@/platform/elements/pictureRequests';
import { NoAnswerError } from '@/platform/lostNetwork';
import { Silence } from './answerLimit';
import { ask, WITH_LOGIN } from './ask';
import { Emitter } from './emitter';
import { defaultLogger, type Logger, reasonOf } from './logger';
import { Pauses } from './pauses';
import { type HeaderFields, requestHeaders } from './settings';
import { noteSilence, ping, SIGN_OF_LIFE_LIMIT } from './silentServers';

export type Params = Readonly<Record<string, unknown>>;

/** What the server answered, whatever its status. A request fails with this record when the server refuses it. */
interface RestResult {
	readonly status: number;
	readonly data: unknown;
	/** How many milliseconds to wait before the next request, as servers before the workspace put it. */
	readonly retryAfter?: number;
}

export interface RequestOptions {
	/** In place of all other headers, the content type and the login's included. */
	readonly customHeaders?: HeaderFields;
	/** On top of the usual headers. */
	readonly extraHeaders?: HeaderFields;
	readonly signal?: AbortSignal;
	/** How long the server may say nothing before the request is given up. */
	readonly silence?: number;
	/** It may be sent again when the network has lost it, as every GET is. */
	readonly isRepeatable?: boolean;
}

interface SendOptions extends Omit<RequestOptions, 'signal'> {
	/** Each of them ends the request. */
	readonly signals?: readonly (AbortSignal | undefined)[];
}

export interface RestLogin {
	readonly username: string;
	readonly userId: string;
	readonly authToken: string;
	/** The whole answer to the login, with the user's record in `me`. */
	readonly result: Readonly<Record<string, unknown>>;
}

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/** As many connections to one server does a browser keep for the next requests. */
const KEPT_CONNECTIONS = 6;

/** Any status but 4xx and 5xx. */
const regExpSuccess = /(?!([45][0-9][0-9]))\d{3}/;

/** Builds and sends requests to one workspace. */
class Client {
	readonly host: string;
	private ownHeaders: HeaderFields = {};
	/** Requests under way that may be sent again, each with the time from which its connection may be taken for a dead one. */
	private readonly repeatable = new Map<AbortController, number>();
	/** Resolves once none of the connections kept from before is dead. */
	cleaning?: Promise<unknown>;

	constructor({ host = 'http://localhost:3000' }: { readonly host?: string } = {}) {
		this.host = host;
	}

	get headers(): HeaderFields {
		return { 'Content-Type': 'application/json', ...requestHeaders(this.host), ...this.ownHeaders };
	}

	set headers(headers: HeaderFields) {
		this.ownHeaders = headers;
	}

	get(endpoint: string, params: Params, options?: SendOptions, version?: string): Promise<RestResult> {
		return this.send('GET', `${this.address(endpoint, version)}?${encodeParams(params)}`, undefined, options);
	}

	post(endpoint: string, data: unknown, options?: SendOptions, version?: string): Promise<RestResult> {
		return this.send('POST', this.address(endpoint, version), data, options);
	}

	put(endpoint: string, data: unknown, options?: SendOptions, version?: string): Promise<RestResult> {
		return this.send('PUT', this.address(endpoint, version), data, options);
	}

	delete(endpoint: string, data: unknown, options?: SendOptions, version?: string): Promise<RestResult> {
		return this.send('DELETE', this.address(endpoint, version), data, options);
	}

	/**
	 * For after a network that has failed without a word: connections kept from before look open and are dead, and each
	 * would swallow a request. Giving up a request closes its connection, so all of them are tried at once. What waits for an
	 * answer makes room until then, and is asked for anew: no other request gets through while it holds all the connections
	 * there are.
	 * @param isCertain Whether the network has failed. Else the workspace may only be slow.
	 */
	async dropDeadConnections(isCertain = false): Promise<void> {
		for (const [request, doubtful] of this.repeatable) {
			if (isCertain || performance.now() > doubtful) request.abort();
		}
		askAnewForPictures(this.host);
		if (isCertain) noteSilence(this.host);
		this.cleaning = Promise.allSettled(Array.from({ length: KEPT_CONNECTIONS }, () => ping(this.host)));
		await this.cleaning;
	}

	private address(endpoint: string, version = 'v1'): string {
		return `${this.host}/api/${version}/${encodeURI(endpoint)}`;
	}

	private async send(
		method: Method,
		address: string,
		data: unknown,
		{ customHeaders, extraHeaders, isRepeatable, signals = [], ...options }: SendOptions = {}
	): Promise<RestResult> {
		const isForm = data instanceof FormData;
		const headers: Record<string, string> = { ...this.headers, ...extraHeaders };
		// Only the platform knows the boundary between a form's parts, so it names the type itself.
		if (isForm) delete headers['Content-Type'];
		const body = isForm ? data : JSON.stringify(data);
		const request = { ...options, ...WITH_LOGIN, method, headers: customHeaders ?? headers, body };
		const end = performance.now() + (options.silence ?? Silence.USUAL);
		for (let patience = SIGN_OF_LIFE_LIMIT; ; ) {
			const attempt = new AbortController();
			const sentAt = performance.now();
			if (isRepeatable) this.repeatable.set(attempt, sentAt + patience);
			const read = (response: Response) => {
				if (isRepeatable) this.repeatable.set(attempt, Number.POSITIVE_INFINITY);
				return resultOf(response);
			};
			try {
				return await ask(address, { ...request, signals: [...signals, attempt.signal] }, read);
			} catch (error) {
				if (!attempt.signal.aborted || signals.some(signal => signal?.aborted)) throw error;
				// A workspace that is merely slow has to get through in the end.
				patience = 2 * (performance.now() - sentAt);
				await this.cleaning;
				// In a long silence one connection after the other is given up.
				if (performance.now() > end) throw new NoAnswerError();
			} finally {
				this.repeatable.delete(attempt);
			}
		}
	}
}

export async function resultOf(response: Response): Promise<RestResult> {
	const { status, headers } = response;
	if (status !== 429) return { status, data: await response.json() };
	// Where requests are counted before they reach the workspace, a page may answer, and a header tells how long to wait.
	const data: unknown = await response.json().catch(() => null);
	return { status, data, retryAfter: 1000 * Number.parseInt(headers.get('Retry-After') ?? '0', 10) };
}

export interface ApiOptions {
	readonly client?: Client;
	readonly host?: string;
	readonly logger?: Logger;
}

/** The requests of one session: its login, what counts as a failure, and calling everything off. */
export class Api extends Emitter {
	readonly client: Client;
	readonly controller = new AbortController();
	readonly pauses = new Pauses(this.controller.signal);
	userId = '';
	currentLogin: RestLogin | null = null;
	private connection = new AbortController();

	constructor({ client, host, logger = defaultLogger }: ApiOptions) {
		super(logger);
		this.client = client ?? new Client({ host });
	}

	/** For what must not go out twice: aborted once it is known that the network has lost what was under way. */
	get whileConnected(): AbortSignal {
		return this.connection.signal;
	}

	get username(): string | undefined {
		return this.currentLogin?.username;
	}

	/** Never holds a request back: before a login it simply goes out without the login's headers. */
	loggedIn(): boolean {
		return true;
	}

	success({ status }: { readonly status?: number }, ignore?: RegExp): boolean {
		if (status === undefined) return true;
		if (status === 0) return false;
		return regExpSuccess.test(String(status)) || Boolean(ignore?.test(String(status)));
	}

	async request(
		method: Method,
		endpoint: string,
		data: unknown = {},
		_auth = true,
		ignore?: RegExp,
		options: RequestOptions = {},
		version = 'v1'
	): Promise<unknown> {
		const place = withoutTokens(endpoint);
		const { controller, whileConnected } = this;
		const { isRepeatable = method === 'GET', ...sending } = options;
		this.logger.debug(`[API] ${method} ${place}`);
		try {
			const result = await this.send(
				method,
				endpoint,
				data,
				{
					...sending,
					isRepeatable,
					signals: [controller.signal, options.signal, isRepeatable ? undefined : whileConnected]
				},
				version
			);
			if (!this.success(result, ignore)) {
				if (result.status === 401 && this.currentLogin && endpoint !== 'login') this.emit('loginRefused');
				throw result;
			}
			this.logger.debug(`[API] ${method} ${place}: ${result.status}`);
			return method === 'DELETE' && !result.data ? result : result.data;
		} catch (error) {
			this.logger.error(`[API] ${place}: ${reasonOf(error)}`);
			// Platforms word this differently, and `log` has to know that it is no fault.
			throw controller.signal.aborted ? new CalledOff() : error;
		}
	}

	get(endpoint: string, params?: Params, auth?: boolean, ignore?: RegExp, options?: RequestOptions, version?: string) {
		return this.request('GET', endpoint, params, auth, ignore, options, version);
	}

	post(endpoint: string, data?: unknown, auth?: boolean, ignore?: RegExp, options?: RequestOptions, version?: string) {
		return this.request('POST', endpoint, data, auth, ignore, options, version);
	}

	put(endpoint: string, data?: unknown, auth?: boolean, ignore?: RegExp, options?: RequestOptions, version?: string) {
		return this.request('PUT', endpoint, data, auth, ignore, options, version);
	}

	del(endpoint: string, data?: unknown, auth?: boolean, ignore?: RegExp, options?: RequestOptions, version?: string) {
		return this.request('DELETE', endpoint, data, auth, ignore, options, version);
	}

	login(credentials: object, extra?: object): Promise<unknown> {
		return this.signIn(credentials, extra);
	}

	/** No abort stops it: whoever leaves gives up all other requests, and the server still has to hear of it. */
	async logout(): Promise<unknown> {
		if (!this.currentLogin) return undefined;
		const reply = await this.client.post('logout', {});
		if (!this.success(reply)) throw reply;
		this.userId = '';
		this.currentLogin = null;
		this.client.headers = {};
		return reply.data;
	}

	/** Ends every request, now and from now on: whoever aborts goes on with a new client. */
	abort(): void {
		this.controller.abort();
	}

	prepareMessage(content: string | object, rid: string, extra: object = {}): object {
		return { ...(typeof content === 'string' ? { msg: content } : content), rid, roomId: rid, ...extra };
	}

	/**
	 * What must not go out twice fails, unless its own connection has lived on and the answer comes.
	 * @param patience How long that may take, in milliseconds.
	 */
	protected dropLostRequests(patience: number): void {
		const { connection } = this;
		this.connection = new AbortController();
		setTimeout(() => connection.abort(new NoAnswerError()), patience);
	}

	protected async signIn(credentials: object, extra: object = {}, options?: RequestOptions): Promise<LoginData> {
		const reply = await this.post('login', { ...credentials, ...extra }, false, undefined, options);
		const { data } = checkOrThrow(loginReply, reply, 'login');
		const { userId, authToken } = data;
		this.userId = userId;
		this.currentLogin = { username: data.me?.username ?? '', userId, authToken, result: data };
		this.client.headers = { 'X-Auth-Token': authToken, 'X-User-Id': userId };
		return data;
	}

	private send(method: Method, endpoint: string, data: unknown, options: SendOptions, version: string) {
		if (method === 'GET') return this.client.get(endpoint, data as Params, options, version);
		if (method === 'PUT') return this.client.put(endpoint, data, options, version);
		if (method === 'DELETE') return this.client.delete(endpoint, data, options, version);
		return this.client.post(endpoint, data, options, version);
	}
}

const essentialText = v.pipe(v.string(), v.nonEmpty());

const loginReply = v.looseObject({
	data: v.looseObject({
		userId: essentialText,
		authToken: essentialText,
		me: v.optional(v.looseObject({ username: v.optional(v.string()) }))
	})
});

type LoginData = Checked<typeof loginReply>['data'];

function encodeParams(params: Params): string {
	const pairs = Object.entries(params).flatMap(([key, value]) => {
		const name = encodeURIComponent(key);
		if (Array.isArray(value)) return value.map(item => `${name}[]=${encodeURIComponent(String(item))}`);
		const text = typeof value === 'object' ? JSON.stringify(value) : String(value ?? '');
		return `${name}=${encodeURIComponent(text)}`;
	});
	return pairs.join('&');
}

/** Paths of customer chats name the visitor's token. */
const withoutTokens = (endpoint: string): string => endpoint.replace(/^(livechat\/[^/]+\/).*/, '$1…');
