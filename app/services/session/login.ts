/** Signing in to the connected workspace: with a stored token, a password or what an external login has brought. */
import * as v from 'valibot';
import { check, checkOrThrow } from '@/lib/schema';
import { twoFactorHeaders, untilCodeIsRight } from '@/server/calls/twoFactor';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { RequestOptions, RestLogin } from '@/server/sdk/restClient';
import { loginCancel, loginRequest, setUser } from '@/store/actions/login';
import { store } from '@/store/holder';
import { accountFields, accountPreferences, type LoginUser } from '@/store/types';

/** What a login is sent with. */
type Credentials = Readonly<Record<string, unknown>>;

/** One attempt, without asking for a second factor. */
export async function login(
	credentials: object,
	workspace: ConnectedWorkspace,
	options?: RequestOptions
): Promise<LoginUser> {
	const { client } = workspace;
	await client.login(credentials, undefined, options);
	// A logout in the meantime has taken it back.
	if (!client.currentLogin) throw new Error('Aborted');
	return toLoginUser(client.currentLogin, workspace);
}

export function loginWithPassword(
	{ user, password }: { readonly user: string; readonly password: string },
	workspace: ConnectedWorkspace,
	signal?: AbortSignal
): Promise<LoginUser> {
	const { LDAP_Enable: isLdap, CROWD_Enable: isCrowd } = workspace.settings;
	let form: Credentials = { user, password };
	if (isLdap) form = { username: user, ldapPass: password, ldap: true, ldapOptions: {} };
	else if (isCrowd) form = { username: user, crowdPassword: password, crowd: true };
	return untilCodeIsRight(answer => {
		if (!answer) return login(form, workspace, { signal });
		store.dispatch(setUser({ username: user }));
		const code = answer.twoFactorCode;
		// Newer workspaces take the password with the code as it is, whatever service has checked it the first time.
		const withCode = workspace.isAtLeast('3.9.0') ? { user, password, code } : { ...form, code };
		return login(withCode, workspace, { signal, extraHeaders: twoFactorHeaders(answer) });
	}, form);
}

/**
 * Signs in with what an external login has brought, if it still finds nobody there. The login flow then does what follows
 * every login.
 */
export async function loginOAuthOrSso(
	credentials: Credentials,
	workspace: ConnectedWorkspace,
	signal?: AbortSignal
): Promise<void> {
	if (!awaitsLogin(workspace)) return;
	let sent = credentials;
	const token = await untilCodeIsRight(answer => {
		if (answer) sent = { totp: { login: sent, code: answer.twoFactorCode } };
		return fetchToken(workspace, sent, { signal, extraHeaders: answer && twoFactorHeaders(answer) });
	}, credentials);
	if (awaitsLogin(workspace) && !signal?.aborted) store.dispatch(loginRequest({ resume: token }));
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
async function fetchToken(
	{ client }: ConnectedWorkspace,
	credentials: Credentials,
	options: RequestOptions
): Promise<string> {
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

function toLoginUser({ userId, authToken, result }: RestLogin, workspace: ConnectedWorkspace): LoginUser {
	const me = check(sentUser, result.me ?? {}, 'login') ?? {};
	const preferences = me.settings?.preferences;
	// Since 5.0.0 nobody can choose these two any more.
	const canChoose = !workspace.isAtLeast('5.0.0');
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
