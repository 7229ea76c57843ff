import { type GenericSchema, looseObject, string, type UnknownSchema, unknown } from 'valibot';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { random } from '@/lib/random';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { inTime } from '@/lib/waits/withLimit';
import { store } from '@/store/holder';
import type { PublicSettings } from '@/store/publicSettings';
import type { RootState } from '@/store/rootReducer';
import type { LoginUser } from '@/store/types';
import { reply } from './calls/reply';
import { type TwoFactorAnswer, twoFactorHeaders, withSecondFactor } from './calls/twoFactor';
import { fromEJSON, parseEJSON, toEJSON } from './ejson';
import { untilSessionIsTakenUp } from './loginReady';
import type { AppClient } from './sdk/client';
import { BRIEF_PATIENCE, LONG_PATIENCE } from './sdk/pauses';
import type { Params } from './sdk/restClient';

export interface GetOptions {
	readonly signal?: AbortSignal;
	/** How long to wait, in milliseconds, until a workspace that has had too many calls takes this one. */
	readonly patience?: number;
	/** Somebody has pressed a button, and sees nothing until it is there: see `urgentCall`. */
	readonly isUrgent?: boolean;
}

export interface PostOptions extends Pick<GetOptions, 'patience'> {
	/** For each answer, in milliseconds. */
	readonly limit?: number;
	/** Done twice it is the same as once, so it goes out again when the network may have lost it. */
	readonly isRepeatable?: boolean;
}

/** The ways to call a workspace. An answer is checked by the schema that the caller gives, and is of no known type else. */
export abstract class ServerCalls {
	/** Empty while it isn't known. */
	abstract readonly version: string;

	/** What the store holds of the workspace. */
	protected get told(): Pick<RootState, 'encryption' | 'login' | 'permissions' | 'settings'> {
		return store.getState();
	}

	/** Who is signed in. */
	get user(): Partial<LoginUser> {
		return this.told.login.user;
	}

	get settings(): PublicSettings {
		return this.told.settings;
	}

	/** The roles that hold each of them. */
	get permissions(): RootState['permissions'] {
		return this.told.permissions;
	}

	/** Whether the user has unlocked their keys. */
	get isUnlocked(): boolean {
		return this.told.encryption.enabled;
	}

	/** Whether the workspace has the calls of this version. While its own isn't known it counts as older. */
	isAtLeast(version: string): boolean {
		return compareServerVersion(this.version, 'greaterThanOrEqualTo', version);
	}

	/** Whether the workspace is known to be older than this version. */
	isBelow(version: string): boolean {
		return compareServerVersion(this.version, 'lowerThan', version);
	}

	/** Asked once for each call, before it waits for anything. */
	protected abstract clientOfNow(): AppClient;

	readonly get = async <Schema extends GenericSchema = UnknownSchema>(
		endpoint: string,
		params?: Params,
		schema?: Schema,
		{ signal, patience = LONG_PATIENCE, isUrgent = false }: GetOptions = {}
	): Promise<Checked<Schema>> => {
		const client = this.clientOfNow();
		const ask = () => client.get(endpoint, params, true, undefined, { signal });
		if (isUrgent) void client.checkConnection();
		const answer = await client.pauses.heed(endpoint, patience, ask, signal);
		return checkOrThrow(schema ?? unknown(), answer, endpoint) as Checked<Schema>;
	};

	/** Asks the user for a code when the workspace wants one. A user who would rather not gets an empty answer. */
	async post<Schema extends GenericSchema = typeof reply>(
		endpoint: string,
		body?: object,
		schema?: Schema,
		options?: PostOptions
	): Promise<Checked<Schema>> {
		const answer = await withSecondFactor(this.posting(endpoint, body, options));
		return checkOrThrow(schema ?? reply, answer, endpoint) as Checked<Schema>;
	}

	/** Always over the realtime connection. A result that is false, 0, null or empty comes inside the whole reply. */
	methodCall(method: string, ...params: unknown[]): Promise<unknown> {
		return this.callMethod(method, params, BRIEF_PATIENCE);
	}

	private async callMethod(method: string, params: readonly unknown[], patience: number): Promise<unknown> {
		const client = this.clientOfNow();
		const encoded = params.map(toEJSON);
		const call = (answer?: TwoFactorAnswer) =>
			client.pauses.heed(method, patience, () => client.methodCall(method, ...encoded, ...(answer ? [answer] : [])));
		return fromEJSON(await withSecondFactor(call));
	}

	/**
	 * For what somebody else waits for. A network that has failed without a word would be noticed only after half a minute;
	 * here a connection that stays silent is replaced, and the next login follows.
	 */
	async urgentCall(method: string, params: readonly unknown[], patience = BRIEF_PATIENCE): Promise<unknown> {
		const client = this.clientOfNow();
		const answer = this.callMethod(method, params, patience);
		void client.checkConnection();
		return answer;
	}

	/** Over REST or the realtime connection, as the workspace has it set. */
	async methodCallWrapper(method: string, ...params: unknown[]): Promise<unknown> {
		if (!this.settings.API_Use_REST_For_DDP_Calls) return this.methodCall(method, ...params);

		const body = { message: JSON.stringify({ msg: 'method', id: random(10), method, params: toEJSON(params) }) };
		// Without a user the workspace's reply comes as it is, and its callers look at `success`.
		if (!this.user.id) return this.post(`method.callAnon/${method}`, body);
		const { pauses } = this.clientOfNow();
		const post = this.posting(`method.call/${method}`, body);
		return withSecondFactor(answer => pauses.heed(method, BRIEF_PATIENCE, async () => resultOf(await post(answer))));
	}

	/** Stays with the client of this moment: a code must not reach the workspace that the user has switched to. */
	private posting(
		endpoint: string,
		body?: object,
		{ limit, patience = BRIEF_PATIENCE, isRepeatable }: PostOptions = {}
	): (answer?: TwoFactorAnswer) => Promise<unknown> {
		const client = this.clientOfNow();
		return async answer => {
			await untilSessionIsTakenUp(client);
			const post = (signal?: AbortSignal) => {
				const options = { extraHeaders: answer && twoFactorHeaders(answer), signal, isRepeatable };
				return client.whileAlive(() => client.post(endpoint, body, true, undefined, options));
			};
			return client.pauses.heed(endpoint, patience, () => (limit ? inTime(limit, post) : post()));
		};
	}
}

const methodReply = looseObject({ message: string() });
const methodOutcome = looseObject({ error: unknown(), result: unknown() });

/** A method called over REST succeeds as a request even when it fails; what became of it stands in the reply's text. */
function resultOf(answer: unknown): unknown {
	const { message } = checkOrThrow(methodReply, answer, 'method.call');
	const { error, result } = checkOrThrow(methodOutcome, parseEJSON(message), 'method.call');
	if (error) throw error;
	return result;
}
