/*
 * Runs the sign-in functions against a test workspace and checks what is sent, what the user is
 * asked and what reaches the store. `connect` starts that workspace, and `listener` stands in for
 * the person at the two-factor prompt: it records each request in `asked` and replies from
 * `answers`. Both lists are emptied before each test, so a test fills `answers` after that and
 * before it signs in. What went over the wire is read back from `workspace.traffic`.
 */
import EventEmitter from '@/lib/signals/EventEmitter';
import { TWO_FACTOR, type TwoFactorRequest } from '@/server/calls/twoFactor';
import { connectedWorkspace, currentWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, startSession } from '@/server/testSession';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import { totp } from '../../../workspace/records/totp';
import type { Workspace, WorkspaceOptions } from '../../../workspace/startWorkspace';
import { login, loginOAuthOrSso, loginWithPassword } from './login';
import { determineAuthType, getLoginServices } from './loginServices';

let workspace: Workspace;
let asked: TwoFactorRequest[];
let answers: (string | null)[];

/**
 * Replies are used up in order. An empty queue cancels the prompt, so a test that sets no answers
 * sees the login reject.
 */
const listener = (request: TwoFactorRequest) => {
	asked.push(request);
	const answer = answers.shift() ?? null;
	if (answer === null) request.cancel();
	else request.submit(answer);
};

async function connect(options: WorkspaceOptions = {}): Promise<void> {
	workspace = await startSession(options);
}

beforeEach(() => {
	asked = [];
	answers = [];
	EventEmitter.addEventListener(TWO_FACTOR, listener);
});
afterEach(async () => {
	EventEmitter.removeListener(TWO_FACTOR, listener);
	await endSession(workspace);
});

const carol = { user: 'carol', password: 'carol-demo' };
/**
 * A function, because `workspace` is only assigned once `connect` has run.
 */
const codeOfCarol = () => totp(workspace.records.people.named('carol')?.totpSecret ?? '');
/**
 * The body of the latest login sent over REST; entries of another kind under the same name are
 * passed over.
 */
const lastForm = () => workspace.traffic.named('login').findLast(({ kind }) => kind === 'rest')?.given;

// From 5.0.0 on the two preferences are fixed at false and true. With 4.8.0 they come from the
// user's preferences, and each counts as true when it is missing.
test.each([
	['8.0.0', { showMessageInMainThread: false, enableMessageParserEarlyAdoption: true }],
	['4.8.0', { showMessageInMainThread: true, enableMessageParserEarlyAdoption: true }]
])('a login gives the user: %s', async (version, expected) => {
	await connect({ version });
	const user = await loginWithPassword({ user: 'alice', password: 'alice-demo' }, connectedWorkspace());
	const { userId: id, authToken: token } = currentWorkspace()?.client.currentLogin ?? {};
	expect(user).toMatchObject({ id, token, username: 'alice', roles: ['user', 'admin'], ...expected });
	// The token just received must work for a second login, and lead to the same user and token.
	expect(await login({ resume: user.token }, connectedWorkspace())).toMatchObject({ id, token });
});

test('what a login says in a wrong type about the user is left out', async () => {
	await connect();
	const alice = workspace.records.people.named('alice');
	// Three fields get a wrong type and `nickname` a right one, which shows that a bad field is
	// dropped alone and doesn't take the rest of the record with it.
	Object.assign(alice ?? {}, { language: 5, bio: ['x'], nickname: 'Ali', emails: 'alice@example.com' });
	const user = await loginWithPassword({ user: 'alice', password: 'alice-demo' }, connectedWorkspace());
	expect(user).toMatchObject({ username: 'alice', nickname: 'Ali' });
	expect([user.language, user.bio, user.emails]).toEqual([undefined, undefined, undefined]);
});

// The form is the one expected with the code. At 8.0.0 that is the plain user and password, even
// if LDAP or Crowd took the first attempt; 3.8.0 is below 3.9.0 and keeps the LDAP fields.
test.each([
	['8.0.0', 'LDAP_Enable', { user: 'carol', password: 'carol-demo' }],
	['3.8.0', 'LDAP_Enable', { username: 'carol', ldapPass: 'carol-demo', ldap: true, ldapOptions: {} }],
	['8.0.0', 'CROWD_Enable', { user: 'carol', password: 'carol-demo' }]
] as const)('a code is asked for until it is right: %s, %s', async (version, setting, form) => {
	await connect({ version, settings: { [setting]: true } });
	store.dispatch(updateSettings(setting, true));
	// One wrong code and then the right one make three logins: without a code, refused, accepted.
	// The second prompt is therefore marked invalid.
	answers = ['000000', codeOfCarol()];
	await expect(loginWithPassword(carol, connectedWorkspace())).resolves.toMatchObject({ username: 'carol' });
	expect(asked.map(({ method, invalid }) => [method, invalid])).toEqual([
		['totp', false],
		['totp', true]
	]);
	expect(lastForm()).toEqual({ ...form, code: codeOfCarol() });
	const logins = workspace.traffic.named('login').filter(({ kind }) => kind === 'rest');
	expect(logins.map(({ headers }) => [headers['x-2fa-code'], headers['x-2fa-method']])).toEqual([
		[undefined, undefined],
		['000000', 'totp'],
		[codeOfCarol(), 'totp']
	]);
});

test('a login from outside gets the code around it, and ends with the token', async () => {
	await connect();
	const { externalLogins } = workspace.records;
	const dispatch = jest.spyOn(store, 'dispatch');
	const credentials = { oauth: { credentialToken: 'of-carol', credentialSecret: 'secret' } };
	externalLogins.set('of-carol', 'carol');
	// No answer is queued, so the prompt is cancelled, which rejects without a reason.
	await expect(loginOAuthOrSso(credentials, connectedWorkspace())).rejects.toBeUndefined();
	expect(asked).toMatchObject([{ params: credentials, method: 'totp', invalid: false }]);

	answers = ['123456'];
	await expect(loginOAuthOrSso(credentials, connectedWorkspace())).rejects.toBeUndefined();
	// The wrong code leads to a second prompt, which finds the queue empty and is cancelled. The
	// last form sent thus still holds the first code, wrapped around the untouched credentials.
	expect(lastForm()).toEqual({ totp: { login: credentials, code: '123456' } });
	expect(dispatch).not.toHaveBeenCalled();

	externalLogins.set('of-bob', 'bob');
	await loginOAuthOrSso({ saml: true, credentialToken: 'of-bob' }, connectedWorkspace());
	const resume = expect.any(String);
	// Exactly one dispatch: the token goes to the login flow as `resume`, and only once it has
	// been obtained.
	expect(dispatch.mock.calls).toMatchObject([[{ type: 'LOGIN_REQUEST', credentials: { resume } }]]);
});

test('a code that comes after a switch reaches nobody', async () => {
	await connect();
	const other = await startSession();
	// Kept for the end of the test, since `afterEach` ends only the session in `workspace`.
	const next = currentWorkspace()?.client;
	openWorkspace(workspace.url);
	// The usual listener would answer at once. This test has to hold the prompt open while it
	// switches workspaces.
	EventEmitter.removeListener(TWO_FACTOR, listener);
	const prompt = new Promise<TwoFactorRequest>(resolve => EventEmitter.addEventListener(TWO_FACTOR, resolve));
	const signingIn = loginWithPassword(carol, connectedWorkspace());
	const { submit } = await prompt;
	openWorkspace(other.url);
	submit(codeOfCarol());
	await signingIn;
	expect(other.traffic.named('login')).toEqual([]);
	await next?.disconnect();
	await other.close();
});

// A hidden custom service falls through to the provider lookup, which doesn't know `ours`. `saml`
// is decided by `service` before the name `github` is looked at.
test.each([
	[{ name: 'ours', custom: true }, 'oauth_custom'],
	[{ name: 'ours', custom: true, showButton: false }, 'not_supported'],
	[{ service: 'saml', name: 'github' }, 'saml'],
	[{ service: 'cas' }, 'cas'],
	[{ service: 'github' }, 'oauth'],
	[{ name: 'apple' }, 'not_supported']
])('%j is %s', (service, type) => {
	expect(determineAuthType(service)).toBe(type);
});

test('only services that can be opened are offered, and none when the workspace says nothing', async () => {
	await connect({
		loginServices: [
			{ _id: '1', service: 'github' },
			{ _id: '2', service: 'unheard-of' },
			{ _id: '3', service: 'x', buttonLabelText: 'Ours', custom: true }
		]
	});
	await getLoginServices(workspace.url);
	expect(store.getState().login.services).toMatchObject({ github: { authType: 'oauth' }, Ours: { name: 'Ours' } });
	expect(Object.keys(store.getState().login.services)).toHaveLength(2);

	// A failed request must empty the list, not leave the services of the earlier answer in place.
	workspace.traffic.cutOffNext('settings.oauth');
	await getLoginServices(workspace.url);
	expect(store.getState().login.services).toEqual({});
});
