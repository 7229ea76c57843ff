/** Signing in to the connected workspace: with a stored token, a password or what an external login has brought. */
import * as v from 'valibot';
import { check, checkOrThrow } from '@/lib/schema';
import { askedFactor, type TwoFactorAnswer, twoFactor, twoFactorHeaders } from '@/server/calls/twoFactor';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isServerAtLeast } from '@/server/isServerAtLeast';
import type { AppClient } from '@/server/sdk/client';
import type { RequestOptions, RestLogin } from '@/server/sdk/restClient';
import { loginCancel, loginRequest, setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { accountFields, accountPreferences, type LoginCredentials, type LoginUser } from '@/store/types';

/** A login form's fields, as they are sent. */
type Credentials = Readonly<Record<string, unknown>>;

interface LoginOptions {
	/** The credentials come from the password form, whose code goes beside them and not around them. */
	readonly isFromForm?: boolean;
	readonly signal?: AbortSignal;
}

/** One attempt, without asking for a second factor. */
export const login = (credentials: LoginCredentials, signal?: AbortSignal): Promise<LoginUser> =>
	loginTo(connectedWorkspace().client, credentials, { signal });

export function loginWithPassword(
	{ user, password }: { readonly user: string; readonly password: string },
	signal?: AbortSignal
): Promise<LoginUser> {
	const { LDAP_Enable: isLdap, CROWD_Enable: isCrowd } = store.getState().settings;
	let credentials: Credentials = { user, password };
	if (isLdap) credentials = { username: user, ldapPass: password, ldap: true, ldapOptions: {} };
	else if (isCrowd) credentials = { username: user, crowdPassword: password, crowd: true };
	const { client } = connectedWorkspace();
	return withCode((...attempt) => loginTo(client, ...attempt), credentials, { isFromForm: true, signal });
}

/**
 * Signs in with what an external login has brought, if it still finds nobody there. The login flow then does what follows
 * every login.
 */
export async function loginOAuthOrSso(
	credentials: Credentials,
	workspace = connectedWorkspace(),
	signal?: AbortSignal
): Promise<void> {
	if (!awaitsLogin(workspace)) return;
	const token = await withCode((...attempt) => fetchToken(workspace.client, ...attempt), credentials, { signal });
	if (awaitsLogin(workspace) && !signal?.aborted) store.dispatch(loginRequest({ resume: token }, false));
}

/**
 * Whether nobody is signed in yet. A login over other pages, a registration or a question may be answered at any time, and
 * whoever has signed in by then, perhaps as somebody else, stays who they are.
 */
export const awaitsLogin = (workspace: ConnectedWorkspace): boolean =>
	workspace.isCurrent() && !workspace.user.id && !store.getState().login.isFetching;

/**
 * For whoever leaves the login form, or takes another way in: a login that hangs must neither lead them away from there, nor
 * keep them from it.
 */
export function giveUpLogin(): void {
	const { isFetching, user } = store.getState().login;
	if (isFetching && !user.id) store.dispatch(loginCancel());
}

/**
 * Asks for a code as often as the workspace wants one. Rejects without a reason when the user would rather not. Each attempt
 * is for the workspace of the first: what the user has typed must not reach another one.
 */
async function withCode<Result>(
	attempt: (credentials: Credentials, options: RequestOptions) => Promise<Result>,
	credentials: Credentials,
	options: LoginOptions,
	answer?: TwoFactorAnswer
): Promise<Result> {
	try {
		return await attempt(credentials, {
			signal: options.signal,
			extraHeaders: answer && twoFactorHeaders(answer)
		});
	} catch (failure) {
		const question = askedFactor(failure);
		if (!question) throw failure;
		const given = await twoFactor({ ...question, method: question.method ?? 'totp', params: credentials });
		const code = given.twoFactorCode;
		const next = options.isFromForm ? formWithCode(credentials, code) : { totp: { login: credentials, code } };
		return withCode(attempt, next, options, given);
	}
}

/** Newer workspaces take the password with the code as it is, whatever service has checked it the first time. */
function formWithCode(credentials: Credentials, code: string): Credentials {
	const user = credentials.user || credentials.username;
	store.dispatch(setUser({ username: String(user) }));
	if (!isServerAtLeast('3.9.0')) return { ...credentials, code };
	return { user, password: credentials.password || credentials.ldapPass || credentials.crowdPassword, code };
}

async function loginTo(client: AppClient, credentials: Credentials, options: RequestOptions): Promise<LoginUser> {
	await client.login(credentials, undefined, options);
	// A logout in the meantime has taken it back.
	if (!client.currentLogin) throw new Error('Aborted');
	return toLoginUser(client.currentLogin);
}

const loginReply = v.object({
	data: v.object({
		authToken: v.pipe(v.string(), v.nonEmpty()),
		me: v.optional(v.object({ requirePasswordChange: v.optional(v.boolean()) }))
	})
});

/** What the workspace says now of whoever is signed in. */
export async function isNewPasswordDemanded({ client, user }: ConnectedWorkspace): Promise<boolean> {
	const answer = await client.post('login', { resume: user.token }, false);
	return Boolean(checkOrThrow(loginReply, answer, 'login').data.me?.requirePasswordChange);
}

/** Leaves the session alone, which may be somebody's by the time of the answer. */
async function fetchToken(client: AppClient, credentials: Credentials, options: RequestOptions): Promise<string> {
	const answer = await client.post('login', credentials, false, undefined, options);
	return checkOrThrow(loginReply, answer, 'login').data.authToken;
}

/** The user's own record in the answer to a login. */
const sentUser = v.object({
	...accountFields.entries,
	settings: v.optional(
		v.looseObject({
			preferences: v.optional(
				v.looseObject({ ...accountPreferences.entries, enableMessageParserEarlyAdoption: v.optional(v.boolean()) })
			)
		})
	)
});

function toLoginUser({ userId, authToken, result }: RestLogin): LoginUser {
	const me = check(sentUser, result.me ?? {}, 'login') ?? {};
	const preferences = me.settings?.preferences;
	// Since 5.0.0 nobody can choose these two any more.
	const canChoose = !isServerAtLeast('5.0.0');
	return {
		id: userId,
		token: authToken,
		username: me.username,
		name: me.name,
		language: me.language,
		status: me.status,
		statusText: me.statusText,
		customFields: me.customFields,
		statusLivechat: me.statusLivechat,
		emails: me.emails,
		roles: me.roles,
		avatarETag: me.avatarETag,
		showMessageInMainThread: canChoose && (preferences?.showMessageInMainThread ?? true),
		enableMessageParserEarlyAdoption: !canChoose || (preferences?.enableMessageParserEarlyAdoption ?? true),
		alsoSendThreadToChannel: preferences?.alsoSendThreadToChannel,
		bio: me.bio,
		nickname: me.nickname,
		requirePasswordChange: me.requirePasswordChange,
		settings: me.settings
	};
}
