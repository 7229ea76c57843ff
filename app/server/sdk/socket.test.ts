/*
 * Runs the socket against a local peer and checks numbering, events, calls, subscriptions, loss
 * and reopening, and closing for good. Tests hand the peer an answer function: SILENCE holds the
 * reply back, a frame replaces it, and undefined leaves the usual one. The current peer and socket
 * are kept in shared variables, so that they can be closed after each test and answer functions
 * can reach the peer. Short ping intervals and changed clocks let timeouts pass quickly.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { NoAnswerError } from '@/platform/lostNetwork';
import { DDPDriver } from './driver';
import type { Frame } from './frames';
import { hostToWS, Socket, type SocketOptions } from './socket';
import { SILENCE, startPeer, type TestPeer } from './testPeer';

let peer: TestPeer | undefined;
let socket: Socket | undefined;

// The socket goes first: once it is closed for good, the end of the peer can't start another
// attempt to open.
afterEach(async () => {
	await socket?.close();
	peer?.close();
});

/**
 * When this resolves, the "connect" frame has used number 0, so the first request of a test gets
 * the id ddp-1.
 */
async function connectTo(
	answer?: Parameters<typeof startPeer>[0],
	options: SocketOptions = {}
): Promise<[Socket, TestPeer]> {
	peer = await startPeer(answer);
	socket = new Socket({ host: peer.host, ...options });
	await socket.open();
	return [socket, peer];
}

/**
 * Listens from the moment of the call, so it has to be called before the event can come.
 */
const next = (from: Socket, event: string) => new Promise<unknown>(resolve => from.once(event, resolve));
const pause = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));
const frames = (from: TestPeer, msg: string) => from.received.filter(frame => frame.msg === msg);

test('numbers every frame, but puts a number only on requests', async () => {
	const [socket, peer] = await connectTo();
	peer.send({ msg: 'ping', id: 'theirs' });
	await next(socket, 'ping');
	await socket.call('first', 1, 'two');
	// The pong took number 1 without bearing it, which leaves ddp-2 for the call. The pong is
	// written before "ping" is published, hence the fixed order.
	expect(peer.received).toEqual([
		{ msg: 'connect', version: '1', support: ['1', 'pre2', 'pre1'] },
		{ msg: 'pong' },
		{ msg: 'method', method: 'first', params: [1, 'two'], id: 'ddp-2' }
	]);
	expect(socket.session).toBe('a-session');
});

test('publishes a frame under its collection, its kind and its id', async () => {
	const [socket, peer] = await connectTo();
	const heard: string[] = [];
	for (const event of ['a-stream', 'changed', 'an-id', 'close']) socket.on(event, () => heard.push(event));
	peer.send({ msg: 'changed', collection: 'a-stream', id: 'an-id' });
	// A server can't make the socket believe that it has closed.
	peer.send({ msg: 'close' });
	// Frames arrive in order, so the reply to this call proves that both frames before it have
	// been handled.
	await socket.call('anything');
	expect(heard).toEqual(['a-stream', 'changed', 'an-id']);
});

// call() returns `result || reply`: a result of 0 is falsy, so the caller gets the whole reply
// with its id instead.
test.each([
	['a value', { result: { a: 1 } }, { a: 1 }],
	['an empty value', { result: 0 }, { id: 'ddp-1', result: 0, error: undefined }],
	['no value', {}, { id: 'ddp-1', result: undefined, error: undefined }]
])('a method that gives %s', async (_, reply, expected) => {
	const [socket] = await connectTo(({ msg, id }) => (msg === 'method' ? { msg: 'result', id, ...reply } : undefined));
	await expect(socket.call('anything')).resolves.toEqual(expected);
});

test('matches replies that come out of order, and fails a refused call with the error of the server', async () => {
	const [socket, peer] = await connectTo(({ msg }) => (msg === 'method' ? SILENCE : undefined));
	// While connected, send() registers a request without a pause, so the three calls have the ids
	// ddp-1 to ddp-3 before the peer sends anything.
	const calls = [socket.call('slow'), socket.call('refused'), socket.call('unreadable')];
	peer.send({ msg: 'error', reason: 'Bad request', offendingMessage: { id: 'ddp-3' } });
	peer.send({ msg: 'result', id: 'ddp-2', error: { error: 'not-allowed' } });
	peer.send({ msg: 'result', id: 'ddp-1', result: 'late' });
	// The first result has removed the request, so this one finds nothing to settle.
	peer.send({ msg: 'result', id: 'ddp-1', result: 'again' });
	expect(await Promise.allSettled(calls)).toMatchObject([
		{ value: 'late' },
		{ reason: { error: 'not-allowed' } },
		{ reason: { reason: 'Bad request' } }
	]);
});

test('drops what is no frame and goes on', async () => {
	const [socket, peer] = await connectTo();
	// The last two are valid JSON with fields of the wrong type: a number can't be gone through as
	// a list of subscriptions, and an object can't name an event.
	for (const text of ['', '{', 'null', '[]', '<html>', '{"msg":"ready","subs":7}', '{"msg":{},"id":{}}'])
		peer.send(text);
	// The reply settles the call before "result" is published, so its value doesn't depend on
	// these listeners.
	socket.on('result', () => {
		throw new Error('a broken listener');
	});
	socket.on('result', () => Promise.reject(new Error('a listener that breaks later')));
	await expect(socket.call('anything')).resolves.toBe(true);
});

test('a request that a living server never answers fails in the end', async () => {
	const [socket] = await connectTo(({ method }) => (method === 'slow' ? SILENCE : undefined), { timeout: 500 });
	const call = expect(socket.call('slow')).rejects.toThrow(NoAnswerError);
	const start = Date.now();
	// The call has already noted its true sending time. With the clock 61 seconds ahead, the ping
	// timer finds it overdue after only 500 ms.
	const clock = jest.spyOn(Date, 'now').mockImplementation(() => start + 61_000);
	await call;
	clock.mockRestore();
	await expect(socket.call('quick')).resolves.toBe(true);
});

// For null, call() hands over the whole reply, which has the id ddp-1 but no token. An id alone
// makes no login either.
test.each([[null], [{ id: 'me' }]])('takes %j for no login', async result => {
	const [socket] = await connectTo(({ msg, id }) => (msg === 'method' ? { msg: 'result', id, result } : undefined));
	await expect(socket.login({ resume: 'token' })).rejects.toThrow('[ddp] The server sent no login');
	expect(socket.loggedIn).toBe(false);
});

test('logs neither passwords nor codes nor tokens', async () => {
	const lines: string[] = [];
	// Turns whole values into JSON, so that a secret deep inside a logged object would show up
	// too.
	const write = (...values: unknown[]) => lines.push(values.map(value => JSON.stringify(value)).join());
	const [socket] = await connectTo(
		({ msg, id }) => (msg === 'method' ? { msg: 'result', id, result: { id: 'me', token: 'secret' } } : undefined),
		{ logger: { debug: write, info: write, error: write } }
	);
	await socket.login({ username: 'alice', password: 'secret' });
	await socket.call('setUserPassword', 'secret', { twoFactorCode: 'secret' });
	await socket.subscribe('stream-livechat-room', ['room', { args: [{ token: 'secret' }] }]);
	// Without this line the next one would also pass if nothing were logged at all.
	expect(lines.join('\n')).toContain('setUserPassword');
	expect(lines.join('\n')).not.toContain('secret');
});

test('sends a password only as its digest', async () => {
	const [socket, peer] = await connectTo();
	await socket.login({ username: 'alice', password: 'abc' });
	// The digest is SHA-256 of "abc" in hexadecimal. The login is the first method frame, as
	// "connect" is of another kind.
	expect(frames(peer, 'method')[0]?.params).toEqual([
		{
			user: { username: 'alice' },
			password: {
				digest: 'ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad',
				algorithm: 'sha-256'
			}
		}
	]);
});

describe('subscriptions', () => {
	// The refusal is a plain object and no Error, which is how confirm() tells it from a lost
	// connection. The record made by send() stays, and login() sends it again.
	test('a refused one yields nothing, and is asked for again after the next login', async () => {
		let refuses = true;
		const [socket, peer] = await connectTo(({ msg, id }) =>
			msg === 'sub' && refuses ? { msg: 'nosub', id, error: { error: 'not-allowed' } } : undefined
		);
		await expect(socket.subscribe('a-stream', ['key'])).resolves.toBeUndefined();
		refuses = false;
		await socket.login({ resume: 'token' });
		// Waits for a round trip, so that the repeated "sub" has reached the peer. It must bear
		// the same id as the first.
		await socket.call('anything');
		const [first, second] = frames(peer, 'sub');
		expect(second).toEqual(first);
	});

	// The cut rejects the request with a NoAnswerError. confirm() then finds the record by its
	// very params array and returns its id, so subscribe() resolves without an answer.
	test('one that is cut off is there all the same after the next login', async () => {
		let answer = SILENCE;
		const [socket, peer] = await connectTo(({ msg }) => (msg === 'sub' && answer === SILENCE ? answer : undefined), {
			reopen: 20
		});
		const subscribing = socket.subscribe('a-stream', ['key']);
		peer.connections[0]?.terminate();
		const subscription = await subscribing;
		answer = 'usual';
		// Listens before the login, because the login itself sends the subscription again and the
		// answer may follow closely.
		const confirmed = next(socket, 'ready');
		await next(socket, 'open');
		await socket.login({ resume: 'token' });
		await expect(confirmed).resolves.toMatchObject({ subs: [subscription?.id] });
		await subscription?.unsubscribe();
		expect(socket.subscriptions.size).toBe(0);
	});

	// One "ready" settles both requests, and settle() gives each reply the id of its own request.
	// The listener hears only frames of its stream.
	test('one answer may confirm several', async () => {
		const [socket, peer] = await connectTo(({ msg }) => (msg === 'sub' ? SILENCE : undefined));
		const heard: Frame[] = [];
		const both = Promise.all([
			socket.subscribe('one', []),
			socket.subscribe('two', [], (frame: Frame) => heard.push(frame))
		]);
		peer.send({ msg: 'ready', subs: ['ddp-1', 'ddp-2'] });
		expect((await both).map(subscription => subscription?.id)).toEqual(['ddp-1', 'ddp-2']);
		peer.send({ msg: 'changed', collection: 'two' });
		await socket.call('anything');
		expect(heard).toHaveLength(1);
	});

	test('an unknown one can not be ended, a known one is forgotten at once', async () => {
		const [socket] = await connectTo();
		await expect(socket.unsubscribe('nobody')).rejects.toBe('nobody');
		const subscription = await socket.subscribe('a-stream', []);
		// Not awaited yet: the record has to be gone before the server replies. An unknown id is
		// rejected with the id itself.
		const ended = subscription?.unsubscribe();
		expect(socket.subscriptions.size).toBe(0);
		await ended;
	});
});

describe('a connection that ends', () => {
	test('is opened again, and takes the waiting requests with it', async () => {
		const [socket, peer] = await connectTo(({ method }) => (method === 'slow' ? SILENCE : undefined), { reopen: 20 });
		const call = socket.call('slow');
		peer.connections[0]?.terminate();
		await expect(call).rejects.toThrow(NoAnswerError);
		// The lost connection stays in its field until the next one replaces it, so send() waits
		// for that one instead of throwing.
		await expect(socket.call('next')).resolves.toBe(true);
		expect(peer.connections).toHaveLength(2);
	});

	test('is opened at once for somebody who waits', async () => {
		const [socket, peer] = await connectTo(undefined, { reopen: 60_000 });
		peer.connections[0]?.terminate();
		// hurry() does nothing unless an attempt is scheduled, and that happens only when the
		// connection is lost. The regular attempt would come after a minute.
		await next(socket, 'close');
		socket.hurry();
		await expect(socket.call('anything')).resolves.toBe(true);
	});

	test('by its own code stays closed', async () => {
		const [socket, peer] = await connectTo(undefined, { reopen: 1 });
		// 4000 is the code with which the socket closes connections itself, and after it lost()
		// schedules no attempt.
		peer.connections[0]?.close(4000);
		await next(socket, 'close');
		await pause(30);
		expect(peer.connections).toHaveLength(1);
	});

	// With an interval of 1000 ms the ping goes out after about 1000 ms, the connection counts as
	// lost at 2001 ms, and the next attempt follows 1 ms later.
	test('in silence is found out by its pings', async () => {
		let isDead = false;
		const [socket, peer] = await connectTo(() => (isDead ? SILENCE : undefined), { reopen: 1, timeout: 1000 });
		isDead = true;
		const begun = Date.now();
		await next(socket, 'connecting');
		// Nothing has gone out on it for longer than two pings.
		expect(Date.now() - begun).toBeLessThan(2900);
		isDead = false;
		await expect(socket.call('anything')).resolves.toBe(true);
		expect(peer.connections.length).toBeGreaterThan(1);
	});

	test('in silence is found out at once when the device has slept', async () => {
		let isDead = false;
		const [socket] = await connectTo(() => (isDead ? SILENCE : undefined), { reopen: 60_000, timeout: 500 });
		isDead = true;
		// An hour without a sign of life makes the ping timer probe instead of ping: 500 ms until
		// the timer and 500 ms for the probe, about 1000 ms in all. reopenNow() doesn't wait for
		// the minute set as `reopen`.
		socket.lastPing = Date.now() - 3_600_000;
		const begun = Date.now();
		await next(socket, 'connecting');
		expect(Date.now() - begun).toBeLessThan(1450);
	});

	test('for a while only is kept, and its pings go on', async () => {
		let isDead = true;
		const [socket, peer] = await connectTo(({ msg }) => (isDead && msg === 'ping' ? SILENCE : undefined), {
			timeout: 250
		});
		// Replaces a single call of reopen(), so the test learns that the connection was given up
		// while no new one is scheduled.
		const givenUp = new Promise(resolve => jest.spyOn(socket, 'reopen').mockImplementationOnce(() => resolve(null)));
		await givenUp;
		isDead = false;
		// Any received frame renews the sign of life, so the next ping timer sends an ordinary
		// ping again.
		peer.send({ msg: 'ping' });
		await next(socket, 'pong');
		expect(peer.connections).toHaveLength(1);
	});
});

test('a server that was away while the connection was asked for at once is found when it is back', async () => {
	const [socket, { host, close }] = await connectTo(undefined, { reopen: 20 });
	close();
	await next(socket, 'close');
	// Not awaited, since it resolves only with a connection or after ten seconds, and the server
	// comes back later. Meanwhile each failed attempt schedules the next one after 20 ms.
	void socket.reopenNow();
	await pause(100);
	// The same port, because the socket keeps its address. The shared variable lets the new peer
	// be closed afterwards.
	peer = await startPeer(undefined, Number(new URL(host).port));
	await expect(socket.call('anything')).resolves.toBe(true);
});

test('requests made in a silence go out when the server is heard again', async () => {
	const [socket, peer] = await connectTo(undefined, { timeout: 60_000 });
	// One millisecond past two intervals of 60,000 ms: the connection is still open but doesn't
	// count as connected, so the call waits for the next frame.
	socket.lastPing = Date.now() - 120_001;
	expect(socket.connected).toBe(false);
	const call = socket.call('anything');
	peer.send({ msg: 'ping' });
	await expect(call).resolves.toBe(true);
});

test.each([
	['says nothing', SILENCE],
	['speaks another version', { msg: 'failed', version: '9' }]
])('a server that %s fails the attempt, and is tried again', async (_, answer) => {
	peer = await startPeer(({ msg }) => (msg === 'connect' ? answer : undefined));
	socket = new Socket({ host: peer.host, timeout: 30, reopen: 1 });
	// Silence fails after two intervals, here 60 ms, and another version at once. Both messages
	// begin like this, unlike that of a connection which merely closes.
	await expect(socket.open()).rejects.toThrow('[ddp] The server');
	await next(socket, 'connecting');
});

test('a page in place of a realtime connection fails the attempt', async () => {
	const server = createServer((_, response) => response.end('<html>'));
	// A WebSocket handshake needs status 101, so this 200 makes it fail.
	server.on('upgrade', (_, connection) => connection.end('HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\n<html>'));
	await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
	socket = new Socket({ host: `http://127.0.0.1:${(server.address() as AddressInfo).port}` });
	await expect(socket.open()).rejects.toThrow();
	server.close();
});

describe('closing for good', () => {
	test('ends a connection that is still being set up', async () => {
		peer = await startPeer(({ msg }) => (msg === 'connect' ? SILENCE : undefined));
		socket = new Socket({ host: peer.host, reopen: 1 });
		// The expectation is attached before the close, so the rejection never goes unhandled.
		const opening = expect(socket.open()).rejects.toThrow('Aborted');
		await socket.close();
		await opening;
		await pause(30);
		expect(peer.connections.every(({ readyState }) => readyState > 1)).toBe(true);
		// There may be none at all, if the socket gave up before the peer had accepted it.
		expect(peer.connections.length).toBeLessThanOrEqual(1);
	});

	test('ends whoever waits, also from within the very answer to the connection', async () => {
		peer = await startPeer();
		const driver = new DDPDriver({ host: peer.host });
		// This event comes while receive() is still at work on the frame. Afterwards it checks
		// that the connection is still the current one before it starts pings and emits "open".
		driver.ddp.on('connected', () => driver.disconnect());
		await expect(driver.connect()).rejects.toThrow('Aborted');
	});

	test('stops the attempts at a dead host, whatever comes late', async () => {
		socket = new Socket({ host: 'http://127.0.0.1:1', reopen: 1 });
		await expect(socket.open()).rejects.toThrow();
		await socket.close();
		// Listens only after the close, so that the earlier attempts don't count.
		const connecting = jest.fn();
		socket.on('connecting', connecting);
		socket.reopen();
		await socket.reopenNow();
		await pause(30);
		expect(connecting).not.toHaveBeenCalled();
	});
});

test('opening twice makes one connection, and an attempt that is replaced ends as its successor does', async () => {
	peer = await startPeer();
	socket = new Socket({ host: peer.host });
	const both = [socket.open(), socket.open()];
	// The second connection takes the place of the first while that is being set up, and the first
	// attempt is resolved with the promise of the second. So all four end together.
	const reopening = [socket.reopenNow(), socket.reopenNow()];
	expect(reopening[0]).toBe(reopening[1]);
	await Promise.all([...both, ...reopening]);
	expect(socket.connected).toBe(true);
	expect(peer.connections.filter(({ readyState }) => readyState === 1)).toHaveLength(1);
});

test('a probe tells a live server from a silent one', async () => {
	let isDead = false;
	const [socket] = await connectTo(() => (isDead ? SILENCE : undefined));
	await expect(socket.probe()).resolves.toBe(true);
	isDead = true;
	await expect(socket.probe(20)).resolves.toBe(false);
	await socket.close();
	await expect(socket.probe()).resolves.toBe(false);
});

test('two who find the same connection dead replace it once', async () => {
	let isDead = true;
	const [socket, peer] = await connectTo(({ msg }) => (isDead && msg === 'ping' ? SILENCE : undefined));
	const check = async (limit: number) => (await socket.probe(limit)) || socket.reopenNow();
	// The first check gives up early and replaces the connection. The "open" of the new one ends
	// the second probe with true, or it would replace a living connection later.
	const checks = [check(20), check(60_000)];
	await next(socket, 'connecting');
	isDead = false;
	await Promise.all(checks);
	expect(peer.connections).toHaveLength(2);
});

test('a connection that is only slow is not taken for a dead one', async () => {
	const answers: Readonly<Record<string, Frame>> = { connect: { msg: 'connected' }, ping: { msg: 'pong' } };
	const [socket] = await connectTo(({ msg }) => {
		const answer = answers[String(msg)];
		if (answer) setTimeout(() => peer?.send(answer), 500);
		return answer && SILENCE;
	});
	// The late answer to "connect" has set the round trip to about 500 ms. The probe therefore
	// waits twice that, about 1000 ms, instead of 20, and the pong arrives in time.
	await expect(socket.probe(20)).resolves.toBe(true);
});

// Only the flag chooses between ws and wss. The scheme of the host is cut off in any case of
// letters, and a path stays.
test.each([
	['https://chat.example/team', true, 'wss://chat.example/team'],
	['Http://chat.example', false, 'ws://chat.example'],
	['chat.example', false, 'ws://chat.example']
])('the realtime address of %s', (host, useSsl, address) => {
	expect(hostToWS(host, useSsl)).toBe(address);
});
