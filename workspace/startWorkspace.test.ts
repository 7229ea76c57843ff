/*
 * Starts real workspaces and talks to them over HTTP and WebSocket, to check what they refuse, how
 * they speak DDP and how they behave on a bad network. Each test gets its own workspace from
 * `start`, which also puts it into `open`, so that the hook after the test can close it.
 * Disturbances that strike once are set on `workspace.traffic` before the call they are meant for.
 */
import { startWorkspace, type Workspace, type WorkspaceOptions } from './startWorkspace';
import { asker, openRealtime, signInAs } from './testing/client';

/**
 * Shared by the tests and not emptied between them, so look for a line in it rather than compare
 * the whole list.
 */
const reported: string[] = [];
const open: Workspace[] = [];
async function start(options: WorkspaceOptions = {}): Promise<Workspace> {
	// The options are spread last, so a test can bring a `report` of its own.
	const workspace = await startWorkspace({ report: line => reported.push(line), ...options });
	open.push(workspace);
	return workspace;
}
// `splice(0)` empties the list as it hands it over, so no workspace is closed a second time after
// a later test.
afterEach(() => Promise.all(open.splice(0).map(workspace => workspace.close())));

test('refuses what a strict server refuses, each with its status and code', async () => {
	const workspace = await start();
	const { ask } = await signInAs(workspace, 'bob');
	const stranger = asker(workspace);

	expect(await stranger('GET', 'no.such.call')).toMatchObject({ status: 404, body: { success: false } });
	expect(reported).toContain('Unknown call: GET /api/v1/no.such.call');
	// The name is known but not with this verb, hence 405 and not the 404 of an unknown call.
	expect(await ask('POST', 'users.info', {})).toMatchObject({ status: 405 });
	expect(await stranger('GET', 'users.info?username=bob')).toMatchObject({ status: 401 });
	// Headers given with a call override those of the login: Bob's user id still goes out, but
	// with a wrong token.
	expect(await ask('GET', 'users.info?username=bob', undefined, { 'X-Auth-Token': 'wrong' })).toMatchObject({
		status: 401
	});
	expect(await ask('GET', 'users.info')).toMatchObject({ status: 400, body: { errorType: 'invalid-params' } });
	expect(await ask('POST', 'push.test', {})).toMatchObject({ status: 403, body: { errorType: 'error-not-allowed' } });

	// `fetch` labels a bare string as text/plain, and that type is what gets refused here.
	const plain = await fetch(`${workspace.url}/api/v1/login`, { method: 'POST', body: 'user=bob' });
	expect(plain.status).toBe(415);
	// Declared as JSON, so it gets past the check of the type and fails only when it is parsed.
	const broken = { method: 'POST', body: '{"user":', headers: { 'Content-Type': 'application/json' } };
	expect((await fetch(`${workspace.url}/api/v1/login`, broken)).status).toBe(400);
});

test('lets a page from another address call with the headers of the client', async () => {
	const { url } = await start();
	const headers = { 'Access-Control-Request-Headers': 'x-auth-token,x-2fa-code' };
	const response = await fetch(`${url}/api/v1/me`, { method: 'OPTIONS', headers });
	expect(response.status).toBe(204);
	expect(response.headers.get('Access-Control-Allow-Origin')).toBe('*');
	expect(response.headers.get('Access-Control-Allow-Headers')).toBe('x-auth-token,x-2fa-code');
});

test('speaks DDP: handshake, pings, methods, subscriptions', async () => {
	// `openRealtime` answers no pings, so with 20 milliseconds between them the server soon gives
	// the connection up, which the end of this test waits for.
	const workspace = await start({ heartbeat: 20 });
	const { token, userId } = await signInAs(workspace, 'bob');
	const bob = await openRealtime(workspace);

	await bob.frame({ msg: 'ping' });
	bob.send({ msg: 'ping' });
	await bob.frame({ msg: 'pong' });
	// Refused before the login and granted after it, on the same connection and with the same key.
	expect(await bob.subscribe('stream-notify-user', `${userId}/message`)).toMatchObject({
		error: { error: 'not-allowed' }
	});
	expect(await bob.subscribe('stream-unknown', '')).toMatchObject({ error: { error: '404' } });
	expect(await bob.call('noSuchMethod')).toMatchObject({ error: { error: '404' } });
	expect(await bob.call('login', { resume: token })).toMatchObject({ result: { id: userId, token, type: 'resume' } });
	expect(await bob.subscribe('stream-notify-user', `${userId}/message`)).toMatchObject({ msg: 'ready' });
	bob.send({ msg: 'unsub', id: 'sub-6' });
	await bob.frame({ msg: 'nosub', id: 'sub-6' });
	// It has answered no ping since.
	await bob.closed;
});

test('runs server methods over REST, for strangers only those that need no login', async () => {
	const workspace = await start();
	const { ask } = await signInAs(workspace, 'alice');
	// The method call travels as a JSON string inside the JSON body, and so does its result; that
	// is why `body.message` is parsed once more below.
	const wrapped = (method: string) => ({ message: JSON.stringify({ msg: 'method', id: '7', method, params: [] }) });

	const known = await ask('POST', 'method.call/getUserRoles', wrapped('getUserRoles'));
	expect(JSON.parse(String(known.body.message))).toMatchObject({
		id: '7',
		result: expect.arrayContaining([expect.objectContaining({ username: 'alice' })])
	});
	const refused = await asker(workspace)('POST', 'method.callAnon/getUserRoles', wrapped('getUserRoles'));
	expect(JSON.parse(String(refused.body.message))).toMatchObject({ error: { error: 'not-logged-in' } });
	// The path names one method and the message another.
	expect(await ask('POST', 'method.call/logout', wrapped('getUserRoles'))).toMatchObject({ status: 400 });
});

describe('a bad network', () => {
	test('cuts a call off in the middle, once', async () => {
		const workspace = await start();
		workspace.traffic.cutOffNext('settings.oauth');
		await expect(asker(workspace)('GET', 'settings.oauth')).rejects.toThrow();
		expect(await asker(workspace)('GET', 'settings.oauth')).toMatchObject({ status: 200 });
		// Both calls are listed, since a call is recorded before any disturbance strikes it.
		expect(workspace.traffic.named('settings.oauth')).toHaveLength(2);
	});

	test('lets a call wait until it is released', async () => {
		const workspace = await start();
		const release = workspace.traffic.holdNext('settings.oauth');
		const ask = () => asker(workspace)('GET', 'settings.oauth').then(() => 'answered');
		// Without latency a call is recorded and takes its hold in one go. Once it is listed, the
		// hold is used up and the second call passes freely.
		const held = ask();
		// Two requests may overtake each other on their way.
		while (!workspace.traffic.named('settings.oauth').length) await new Promise(resolve => setTimeout(resolve, 5));
		expect(await ask()).toBe('answered');
		// The timer resolves to "waiting" after 20 milliseconds and wins the race only if the held
		// call is still unanswered.
		const nothing = new Promise(resolve => setTimeout(resolve, 20, 'waiting'));
		expect(await Promise.race([held, nothing])).toBe('waiting');
		release();
		expect(await held).toBe('answered');
	});

	test('hangs up, and comes back on the same port with everything it knew', async () => {
		const workspace = await start();
		const { ask, token } = await signInAs(workspace, 'bob');
		const bob = await openRealtime(workspace, token);
		await workspace.pause();
		await bob.closed;
		await expect(ask('GET', 'me')).rejects.toThrow();
		await workspace.resume();
		// The token from before the pause still counts, because pausing closes the sockets but
		// leaves the records in memory.
		expect(await ask('GET', 'me')).toMatchObject({ body: { username: 'bob' } });
	});

	test('is slow, and refuses too many calls of one person in a row', async () => {
		const workspace = await start({ latency: 30, rateLimits: { 'settings.oauth': { calls: 1, seconds: 60 } } });
		const begin = Date.now();
		await asker(workspace)('GET', 'settings.oauth');
		// One millisecond less than the latency, as timers and `Date.now` may round differently.
		expect(Date.now() - begin).toBeGreaterThanOrEqual(29);
		const { status, body } = await asker(workspace)('GET', 'settings.oauth');
		expect(status).toBe(429);
		// The wait is rounded up: 40 milliseconds after the first call 59.96 seconds are left,
		// which reads as 60.
		expect(body.error).toMatch(/wait 60 seconds .*\[error-too-many-requests\]$/);
		const { ask } = await signInAs(workspace, 'bob');
		// Calls are counted by name and caller, so those of strangers don't use up Bob's.
		expect(await ask('GET', 'settings.oauth')).toMatchObject({ status: 200 });
	});
});
