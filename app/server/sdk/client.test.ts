/*
 * Runs the client against real servers on this machine instead of a mocked fetch. The first group
 * sends single requests to a small HTTP server that records them and answers as the test has told
 * it. The second starts a workspace for every test, often with a network in front that can fall
 * silent and come back. Order matters in those tests: a request is sent and its expectation
 * attached, then the network or the clock changes, and only then is the outcome awaited. This way
 * a rejection that comes early is already handled.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { waitFor } from '@testing-library/react';
import { NoAnswerError } from '@/platform/lostNetwork';
import { startWorkspace, type Workspace } from '../../../workspace/startWorkspace';
import { openNetwork } from '../../../workspace/testing/network';
import { CorvaneChatClient } from './client';
import type { Frame } from './frames';
import { Api } from './restClient';
import { settings } from './settings';

describe('a request', () => {
	const received: Pick<IncomingMessage, 'method' | 'url' | 'headers'>[] = [];
	// Read when a request arrives, so a test has to set it before it calls.
	let answer: [status: number, body: string] = [200, '{}'];
	const server = createServer((request, response) => {
		received.push(request);
		response.writeHead(answer[0]).end(answer[1]);
	});
	let api: Api;

	// Port 0 lets the system pick a free one. It is known only once the server listens, so the
	// promise waits for that and the host is put together in `beforeEach`.
	beforeAll(() => new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve)));
	afterAll(() => server.close());
	beforeEach(() => {
		// Emptied in place, as the server's handler keeps pushing into this same array.
		received.length = 0;
		answer = [200, '{}'];
		// The path `/team` shows that a workspace needn't sit at the root of its host. A new `Api`
		// for each test also keeps the abort in the last one from reaching the others.
		api = new Api({ host: `http://127.0.0.1:${(server.address() as AddressInfo).port}/team` });
	});

	// A list repeats its key with bare brackets, while brackets that belong to a key are escaped.
	// A record becomes escaped JSON, and null the word "null".
	test.each([
		['no parameters', {}, ''],
		['a list', { types: ['c', 'ü&'] }, 'types[]=c&types[]=%C3%BC%26'],
		['a record', { fields: { name: 1 }, none: null }, 'fields=%7B%22name%22%3A1%7D&none=null'],
		['a key with brackets', { 'status[]': 'online', off: false }, 'status%5B%5D=online&off=false']
	])('writes %s into the address', async (_, params, query) => {
		await api.get('rooms.get', params);
		// With an empty query `&&` yields the empty text, so no lone question mark is expected.
		expect(received[0]?.url).toBe(`/team/api/v1/rooms.get${query && `?${query}`}`);
	});

	test('carries the headers of this moment, or just its own', async () => {
		// Set after `api` was made, so the test fails if the headers are copied when it is
		// constructed.
		settings.customHeaders = { 'X-Custom': 'new' };
		api.client.headers = { 'X-Auth-Token': 'token' };
		await api.post('any', {}, true, undefined, { extraHeaders: { 'X-Extra': 'yes' } });
		// `customHeaders` takes the place of all the usual ones, whereas `extraHeaders` above is
		// added to them.
		await api.post('any', {}, true, undefined, { customHeaders: { 'X-Own': 'yes' } });
		// The settings are shared by the whole module. They are put back before the checks, so
		// that a failing check doesn't hand them on to the next test.
		settings.customHeaders = {};
		expect(received[0]?.headers).toMatchObject({
			'content-type': 'application/json',
			'x-custom': 'new',
			'x-auth-token': 'token',
			'x-extra': 'yes'
		});
		expect(received[1]?.headers).toMatchObject({ 'x-own': 'yes' });
		// Node gives header names in lower case, so the name is looked up that way.
		expect(Object.keys(received[1]?.headers ?? {})).not.toContain('x-auth-token');
	});

	// The type of a form has to name the boundary between its parts, which the platform picks when
	// it writes the body.
	test('leaves the type of a form to the platform', async () => {
		await api.post('any', new FormData());
		expect(received[0]?.headers['content-type']).not.toBe('application/json');
	});

	test.each([
		['a refusal', [404, '{"error":"no"}'], undefined, { status: 404, data: { error: 'no' } }],
		['a page in place of JSON', [502, '<html>'], undefined, { name: 'SyntaxError' }]
	] as const)('fails with %s', async (_, reply, ignore, failure) => {
		answer = [...reply];
		await expect(api.get('any', {}, true, ignore)).rejects.toMatchObject(failure);
	});

	test('takes a refusal that it expects, and a reply that reports no success', async () => {
		answer = [404, '{"success":false}'];
		await expect(api.get('any', {}, true, /404/)).resolves.toEqual({ success: false });
		answer = [200, 'null'];
		// A body of null has no fields to hand on, so the reply comes back as status and data.
		await expect(api.del('any')).resolves.toEqual({ status: 200, data: null });
	});

	test('may take long as long as its answer keeps coming', async () => {
		// Sends a piece every 50 ms. Eight of them take about 400 ms, twice the silence of 200 ms
		// allowed below, though no single gap comes near it. For "stalls" one piece follows, and
		// then the answer stays open without a word.
		const drip = createServer(async (request, response) => {
			response.write('[1');
			const end = request.url?.includes('stalls') ? 1 : 8;
			for (let part = 0; part < end; part++) {
				await new Promise(resolve => setTimeout(resolve, 50));
				response.write(',"ü"');
			}
			if (end > 1) response.end(']');
		});
		await new Promise<void>(resolve => drip.listen(0, '127.0.0.1', resolve));
		const { port } = drip.address() as AddressInfo;
		const { client } = new Api({ host: `http://127.0.0.1:${port}` });
		const options = { silence: 200 };
		await expect(client.get('flows', {}, options)).resolves.toMatchObject({ data: [1, ...Array(8).fill('ü')] });
		await expect(client.get('stalls', {}, options)).rejects.toThrow(NoAnswerError);
		// The server never ends the stalled answer, so its connection is cut instead of leaving
		// `close()` to wait for it.
		drip.closeAllConnections();
		drip.close();
	});

	test('takes no password and no token to where a redirect leads', async () => {
		// A 308 keeps the method and the body, so a client that followed it would hand the
		// password to the other server.
		const gateway = createServer((_, response) => response.writeHead(308, { Location: api.client.host }).end());
		await new Promise<void>(resolve => gateway.listen(0, '127.0.0.1', resolve));
		const led = new Api({ host: `http://localhost:${(gateway.address() as AddressInfo).port}` });
		await expect(led.login({ user: 'alice', password: 'secret' })).rejects.toThrow();
		// The rejection alone could have other reasons. Only the empty list shows that nothing
		// arrived there.
		expect(received).toEqual([]);
		gateway.closeAllConnections();
		gateway.close();
	});

	test('leaves no listener behind on the signal of its session', async () => {
		const { signal } = api.controller;
		const [added, removed] = [jest.spyOn(signal, 'addEventListener'), jest.spyOn(signal, 'removeEventListener')];
		await api.get('any');
		// Compares the arguments, so the very same function has to be removed as was added. A new
		// arrow function in either place would fail here.
		expect(removed.mock.calls).toEqual(added.mock.calls);
	});

	test('fails at once after an abort', async () => {
		const pending = api.get('any');
		api.abort();
		await expect(pending).rejects.toThrow('Aborted');
		// A signal that is already aborted sends no further event. A new request therefore has to
		// look at its state at the start, as `AnswerLimit` does in its constructor.
		await expect(api.get('any')).rejects.toThrow('Aborted');
	});
});

describe('a session', () => {
	let workspace: Workspace;
	let client: CorvaneChatClient;

	beforeEach(async () => {
		workspace = await startWorkspace({ report: () => {} });
		client = new CorvaneChatClient({ host: workspace.url });
	});
	afterEach(async () => {
		await client.disconnect();
		await workspace.close();
		// Brings back the real `performance.now`, which `skip` replaces. Otherwise later tests
		// would start with a clock that is ahead.
		jest.restoreAllMocks();
	});

	/** The clock goes on from there: a phone's engine has its timers go by it. */
	function skip(milliseconds: number): void {
		// The distance to `Date.now()` is taken once, so the clock keeps running after the leap.
		// With `performance.now()` at 2000 and `Date.now()` at 1,000,000, skipping 5000 gives
		// -993,000: the clock shows 7000 now and 8000 a second later. A second call starts from
		// the replaced clock, so leaps add up.
		const ahead = performance.now() + milliseconds - Date.now();
		jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + ahead);
	}

	test('signs in to both halves with one token, and out of the REST half alone', async () => {
		const { id, token } = await client.login({ user: 'alice', password: 'alice-demo' });
		expect(client.currentLogin).toMatchObject({ username: 'alice', userId: id, authToken: token });
		expect([client.ddp.userId, client.ddp.ddp.loggedIn]).toEqual([id, true]);

		await client.logout();
		// Logging out ends the token for REST, which the 401 below shows, but leaves the realtime
		// connection open.
		expect(client.ddp.connected).toBe(true);
		await expect(client.get('me')).rejects.toMatchObject({ status: 401 });
	});

	test('is taken up again soon after a network that has failed without a word', async () => {
		const network = await openNetwork(workspace);
		const roaming = new CorvaneChatClient({ host: network.url });
		const { token } = await roaming.login({ user: 'alice', password: 'alice-demo' });
		// The connections of these requests are kept for the next ones.
		await Promise.all(Array.from({ length: 6 }, () => roaming.get('me')));
		network.goSilent();
		const lost = roaming.get('me');
		// Sent into the same silence as the `get` above, yet it ends differently: the `get` is
		// answered in the end, while this one fails.
		const lostForGood = expect(roaming.post('users.setStatus', { message: 'Away' })).rejects.toThrow(NoAnswerError);
		await expect(roaming.ddp.probe(50)).resolves.toBe(false);
		network.comeBack();
		await roaming.ddp.reopenNow();
		const start = Date.now();
		await roaming.login({ resume: token });
		await roaming.get('me');
		await expect(lost).resolves.toHaveProperty('username', 'alice');
		// Far below the 60 seconds of `Silence.USUAL`, so the `get` can't have got through by
		// first waiting out its silence.
		expect(Date.now() - start).toBeLessThan(8000);
		await lostForGood;
		await roaming.disconnect();
		network.close();
	});

	test('asks anew for what dead connections hold', async () => {
		const network = await openNetwork(workspace);
		const roaming = new CorvaneChatClient({ host: network.url });
		network.goSilent();
		// Nobody has signed in here, so a 401 is the proof that the workspace itself has answered.
		const lost = expect(roaming.get('me')).rejects.toMatchObject({ status: 401 });
		// Gives the request time to go out while the network is still silent.
		await new Promise(resolve => setTimeout(resolve, 100));
		network.comeBack();
		skip(5000);
		await roaming.replaceDeadConnections();
		await lost;
		network.close();
	});

	test('asks a workspace that has fallen silent for nothing but a sign of life until there is one', async () => {
		const asked: string[] = [];
		// Keeps only the path of a request: "GET /api/info HTTP/1.1" is split at blanks and
		// question marks, and the second piece is "/api/info".
		const listen = () => (bytes: Buffer) => void asked.push(String(bytes).split(/[ ?]/, 2)[1] ?? '');
		const network = await openNetwork(workspace, listen);
		const roaming = new CorvaneChatClient({ host: network.url });
		network.goSilent();
		void roaming.client.dropDeadConnections(true);
		const answered = expect(roaming.get('me')).rejects.toMatchObject({ status: 401 });
		await waitFor(() => expect(asked.length).toBeGreaterThan(5));
		network.comeBack();
		await answered;
		// `splice` takes out everything but the last entry, and all of that must be signs of life.
		// What is left for the next line is the one real request, so these two checks can't change
		// places.
		expect(new Set(asked.splice(0, asked.length - 1))).toEqual(new Set(['/api/info']));
		expect(asked).toEqual(['/api/v1/me']);
		network.close();
	});

	test('gets through to a workspace that is only slow, however often its connections are doubted', async () => {
		await client.login({ user: 'alice', password: 'alice-demo' });
		// One more than the two requests that are expected, so a third would be held as well and
		// show up in the count.
		const releases = [1, 2, 3].map(() => workspace.traffic.holdNext('me'));
		const asked = () => workspace.traffic.named('me').length;
		const answer = client.get('me');
		await waitFor(() => expect(asked()).toBe(1));
		skip(15_000);
		await client.client.dropDeadConnections();
		await waitFor(() => expect(asked()).toBe(2));
		skip(15_000);
		await client.client.dropDeadConnections();
		for (const release of releases) release();
		await expect(answer).resolves.toHaveProperty('username', 'alice');
		// The first doubt made the client ask again, the second didn't. Asking anew each time
		// would never let a slow workspace finish.
		expect(asked()).toBe(2);
	});

	test('stays closed once the user has left, also when a login was under way', async () => {
		const network = await openNetwork(workspace);
		const roaming = new CorvaneChatClient({ host: network.url });
		await roaming.connect();
		network.goSilent();
		// Falling silent and coming back leaves the old connection dead, while new ones get
		// through.
		network.comeBack();
		const login = expect(roaming.login({ user: 'alice', password: 'alice-demo' })).rejects.toThrow('Aborted');
		// It waits for a sign of life on the old connection by then.
		await waitFor(() => expect(roaming.currentLogin).not.toBeNull());
		roaming.abort();
		await roaming.disconnect();
		await login;
		expect(roaming.ddp.connected).toBe(false);
		network.close();
	});

	test('gives up a request in a silence that lasts, however many connections are replaced meanwhile', async () => {
		const network = await openNetwork(workspace);
		const roaming = new CorvaneChatClient({ host: network.url });
		network.goSilent();
		const lost = expect(roaming.get('me')).rejects.toThrow(NoAnswerError);
		// Past the 60 seconds of `Silence.USUAL`. Replacing connections must not start that count
		// again, or the request would never be given up.
		skip(70_000);
		await roaming.replaceDeadConnections();
		await lost;
		network.close();
	});

	test('finds out while signing in that its realtime connection is dead', async () => {
		const network = await openNetwork(workspace);
		const roaming = new CorvaneChatClient({ host: network.url });
		await roaming.connect();
		network.goSilent();
		network.comeBack();
		// No test step probes or reopens the connection here, so the login has to notice by itself
		// that it is dead.
		await expect(roaming.login({ user: 'alice', password: 'alice-demo' })).resolves.toHaveProperty('token');
		await roaming.disconnect();
		network.close();
	});

	test('goes on over the realtime connection while its requests still wait to be taken up', async () => {
		const { token } = await client.login({ user: 'alice', password: 'alice-demo' });
		await client.ddp.reopenNow();
		const heard = new Promise(resolve => void client.onStreamData('login', resolve));
		// The REST half of the login never gets its answer, so the event can only come from the
		// realtime half.
		jest.spyOn(client.client, 'post').mockReturnValue(new Promise(() => {}));
		void client.login({ resume: token });
		await expect(heard).resolves.toHaveProperty('token', token);
	});

	test('opens no connection when the login fails', async () => {
		await expect(client.login({ user: 'alice', password: 'wrong' })).rejects.toMatchObject({ status: 401 });
		// The REST login comes first, and its refusal ends the attempt before a connection is
		// made.
		expect(client.ddp.ddp.connection).toBeUndefined();
	});

	test('hears a stream until its listener is stopped', async () => {
		await client.connect();
		const heard = jest.fn();
		const { stop } = client.onStreamData('stream-notify-all', ({ fields }: Frame) => heard(fields?.eventName));
		await client.subscribe('stream-notify-all', 'public-settings-changed');
		workspace.records.settings.change('Site_Name', 'New');
		// Serves as a fence: its reply comes over the same connection after the stream's event, so
		// the event has been heard by then. Whether the method exists doesn't matter, hence the
		// empty catch.
		await client.methodCall('any').catch(() => {});
		stop();
		workspace.records.settings.change('Site_Name', 'Newer');
		await client.methodCall('any').catch(() => {});
		expect(heard.mock.calls).toEqual([['public-settings-changed']]);
	});

	test('finds the streams of voice calls once both are there', async () => {
		await expect(client.ddp.waitForNotifyUserMediaSubs()).resolves.toBe(false);
		await client.login({ user: 'alice', password: 'alice-demo' });
		await expect(client.ddp.waitForNotifyUserMediaSubs(10)).resolves.toBe(false);
		// The wait begins before the subscription, so it has to notice streams that are added
		// later.
		const found = client.ddp.waitForNotifyUserMediaSubs();
		await client.subscribeNotifyUser();
		await expect(found).resolves.toBe(true);
	});

	test('knows one protocol', () => {
		expect(() => new CorvaneChatClient({ protocol: 'mqtt' })).toThrow('Invalid Protocol: mqtt, valids: MQTT,DDP');
	});
});
