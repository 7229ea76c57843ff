/*
 * Runs logins against a real workspace, over REST and on realtime connections, and checks the
 * answers and error codes that clients get. A fresh workspace starts before each test and closes
 * after it, so changed people, settings and sessions don't leak into the next. The tests go from
 * plain credentials through refusals and second factors to the ways in which a session ends. Codes
 * are either computed from the secret in the records or read from the letters that the workspace
 * has sent.
 */
import { sha256 } from '../records/passwords';
import { totp } from '../records/totp';
import { startWorkspace, type Workspace } from '../startWorkspace';
import { asker, openRealtime, signInAs } from '../testing/client';

let workspace: Workspace;
/**
 * Shared by the whole run and not emptied between tests, so only its latest line may be relied on.
 */
const reported: string[] = [];
beforeEach(async () => {
	workspace = await startWorkspace({ report: line => reported.push(line) });
});
afterEach(() => workspace.close());

const post = (body: Record<string, unknown>, headers = {}) => asker(workspace)('POST', 'login', body, headers);
/**
 * Computed anew at each call, because the code depends on the current time.
 */
const codeOfCarol = () => totp(workspace.records.people.named('carol')?.totpSecret ?? '');

test('signs in with a name or an address, a password or its digest, and again with the token', async () => {
	const { body } = await post({ user: 'bob@example.com', password: 'bob-demo' });
	expect(body).toMatchObject({ status: 'success', data: { me: { username: 'bob', roles: ['user'] } } });
	const { authToken } = body.data as { authToken: string };
	// Resuming hands the same token back instead of starting another session.
	expect(await post({ resume: authToken })).toMatchObject({ status: 200, body: { data: { authToken } } });

	const bob = await openRealtime(workspace);
	// Clients on a realtime connection may hash the password themselves; the digest has to lead to
	// the same account as the plain text above.
	const password = { digest: sha256('bob-demo'), algorithm: 'sha-256' };
	expect(await bob.call('login', { user: { username: 'bob' }, password })).toMatchObject({
		result: { type: 'password' }
	});
	bob.close();
});

// Each row gives the credentials and the code they must fail with. The first two share one code,
// so the answer doesn't tell whether the name exists.
test.each([
	['a wrong password', { user: 'bob', password: 'no' }, 'user-not-found'],
	['an unknown name', { user: 'nobody', password: 'bob-demo' }, 'user-not-found'],
	['a token that it never gave', { resume: 'made-up' }, 'not-authorized'],
	['a directory that is off', { username: 'bob', ldapPass: 'bob-demo', ldap: true }, 'error-not-allowed'],
	['an external login that nobody vouched for', { cas: { credentialToken: 'made-up' } }, 'token-login-failed']
])('refuses %s', async (_what, credentials, error) => {
	expect(await post(credentials)).toMatchObject({ status: 401, body: { error } });
});

test('refuses accounts that are waiting for an administrator or for their address to be confirmed', async () => {
	const bob = workspace.records.people.named('bob');
	if (!bob) throw new Error('bob is missing');
	workspace.records.settings.change('Accounts_EmailVerification', true);
	// Changed straight in the records, as there is no need to go through a letter and its link for
	// this.
	bob.emails = [{ address: 'bob@example.com', verified: false }];
	expect(await post({ user: 'bob', password: 'bob-demo' })).toMatchObject({ body: { error: 'error-invalid-email' } });
	// The address is still unconfirmed here, so both reasons apply and the test fixes which one
	// wins: the inactive account.
	bob.active = false;
	expect(await post({ user: 'bob', password: 'bob-demo' })).toMatchObject({
		body: { error: 'error-user-is-not-activated' }
	});
});

test('asks for a second factor and takes it in every form that clients send', async () => {
	const credentials = { user: 'carol', password: 'carol-demo' };
	expect(await post(credentials)).toMatchObject({
		status: 401,
		body: { error: 'totp-required', details: { method: 'totp' } }
	});
	// The code was also handed to the report function, where whoever runs the workspace can read
	// it.
	expect(reported.at(-1)).toContain(codeOfCarol());
	expect(await post({ ...credentials, code: '000' })).toMatchObject({ body: { error: 'totp-invalid' } });

	// One code serves all the logins below, so a code from the secret isn't used up by a login,
	// unlike the mailed one in the next test.
	const code = codeOfCarol();
	expect(await post({ ...credentials, code })).toMatchObject({ status: 200 });
	expect(await post({ totp: { login: credentials, code } })).toMatchObject({ status: 200 });
	// A client that was refused wraps its whole last attempt once more. The outermost code is the
	// newest and has to win over the '000' within.
	const wrongFirst = { totp: { login: { totp: { login: credentials, code: '000' } }, code } };
	expect(await post(wrongFirst)).toMatchObject({ status: 200 });
	expect(await post(credentials, { 'x-2fa-code': code })).toMatchObject({ status: 200 });

	const carol = await openRealtime(workspace);
	expect(await carol.call('login', credentials)).toMatchObject({ error: { error: 'totp-required' } });
	// On a realtime connection the factor travels beside the parameters of the call, not inside
	// the credentials.
	const extra = { twoFactorCode: code, twoFactorMethod: 'totp' };
	expect(await carol.call('login', credentials, extra)).toMatchObject({ result: { type: 'password' } });
	carol.close();
});

test('sends a code by e-mail, which counts once', async () => {
	await asker(workspace)('POST', 'users.2fa.sendEmailCode', { emailOrUsername: 'carol' });
	const [letter] = workspace.records.letters.sent;
	const login = { user: 'carol', password: 'carol-demo', code: letter?.text };
	expect(letter?.to).toBe('carol@example.com');
	expect(await post(login)).toMatchObject({ status: 200 });
	// The very same credentials fail the second time, because the first login used the code up.
	expect(await post(login)).toMatchObject({ body: { error: 'totp-invalid' } });
});

test('a login ends by signing out, by running out, or from another device', async () => {
	const [here, there] = [await signInAs(workspace, 'bob'), await signInAs(workspace, 'bob')];
	const other = await openRealtime(workspace, there.token);
	await here.ask('POST', 'users.removeOtherTokens', { userId: here.userId });
	// Waiting for the close proves that the open connection ends too, not just the token.
	await other.closed;
	const loggedOut = "You've been logged out by the server. Please log in again.";
	expect(await post({ resume: there.token })).toMatchObject({ status: 401, body: { message: loggedOut } });

	// An expired session gets another message than one that was ended, so the client can tell its
	// user why.
	workspace.records.sessions.expireAll(here.userId);
	const expired = 'Your session has expired. Please log in again.';
	expect(await post({ resume: here.token })).toMatchObject({ status: 401, body: { message: expired } });

	const last = await signInAs(workspace, 'bob');
	await last.ask('POST', 'logout', {});
	expect(await last.ask('GET', 'me')).toMatchObject({ status: 401 });
});

test('tells every device of a person who is thrown out', async () => {
	const { token } = await signInAs(workspace, 'bob');
	const bob = await openRealtime(workspace, token);
	workspace.forceLogout('bob');
	// The frame has to be awaited before the close: the client learns the reason first and loses
	// the connection afterwards.
	await bob.frame({ msg: 'changed', collection: 'stream-force_logout' });
	await bob.closed;
	expect(await post({ resume: token })).toMatchObject({ status: 401 });
});
