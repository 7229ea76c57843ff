/*
 * Checks which requests a `LivechatClient` sends for a visitor and what it gives back. A local
 * HTTP server notes each request in `received` and answers all of them with the same record, so
 * one table of calls can be compared by method, address, body and result. Before each test a new
 * client logs in and `received` is emptied. The last test talks to a peer from `startPeer`
 * instead, for what goes over the realtime connection.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { startPeer } from '../testPeer';
import { LivechatClient } from './livechatClient';

const received: (Pick<IncomingMessage, 'method' | 'url' | 'headers'> & { body: string })[] = [];
const server = createServer(async (request, response) => {
	let body = '';
	for await (const part of request) body += part;
	received.push({ method: request.method, url: request.url, headers: request.headers, body });
	// Each field holds its own name, as in `room: 'room'`, so a call that takes the wrong part out
	// of the reply gives back the wrong word.
	const fields = ['config', 'room', 'agent', 'message', 'messages', 'status'];
	response.end(JSON.stringify({ visitor: { token: 'T' }, ...Object.fromEntries(fields.map(name => [name, name])) }));
});
let visitor: LivechatClient;

// Port 0 lets the system choose a free port, which is why `beforeEach` reads the address from the
// server once it listens.
beforeAll(() => new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve)));
afterAll(() => server.close());
beforeEach(async () => {
	visitor = new LivechatClient({ host: `http://127.0.0.1:${(server.address() as AddressInfo).port}` });
	await visitor.login({ name: 'Vera' });
	// The login is a request too. Left in, it would stand in the first place, where the tests look
	// for the call under test.
	received.length = 0;
});

test.each<[string, (client: LivechatClient) => Promise<unknown>, string, [body?: object, result?: unknown]]>([
	['room', c => c.room({ rid: 'R' }), 'GET room?token=T&rid=R', [undefined, 'room']],
	['closeChat', c => c.closeChat({ rid: 'R' }), 'POST room.close', [{ rid: 'R', token: 'T' }]],
	['deleteVisitor', c => c.deleteVisitor(), 'DELETE visitor/T', [{}, { token: 'T' }]],
	['nextAgent', c => c.nextAgent(), 'GET agent.next/T?department=', [undefined, 'agent']],
	['agent', c => c.agent({ rid: 'R' }), 'GET agent.info/R/T', [undefined, 'agent']],
	['message', c => c.message('M', { rid: 'R' }), 'GET message/M?token=T&rid=R', [undefined, 'message']],
	['sendMessage', c => c.sendMessage({ msg: 'Hi', token: 'X' }), 'POST message', [{ msg: 'Hi', token: 'T' }]],
	['editMessage', c => c.editMessage('M', { msg: 'Ho' }), 'PUT message/M', [{ msg: 'Ho' }]],
	['deleteMessage', c => c.deleteMessage('M', { rid: 'R' }), 'DELETE message/M', [{ rid: 'R', token: 'T' }]],
	['loadMessages', c => c.loadMessages('R', { token: 'X' }), 'GET messages.history/R?token=T', [undefined, 'messages']],
	[
		'requestTranscript',
		c => c.requestTranscript('a@b.c', { rid: 'R' }),
		'POST transcript',
		[{ token: 'T', rid: 'R', email: 'a@b.c' }]
	]
])('%s', async (_, call, request, [body, result]) => {
	const answer = await call(visitor);
	// When nothing has arrived the empty defaults make the comparison below fail, rather than the
	// destructuring.
	const [{ method, url, body: sent } = { method: '', url: '', body: '' }] = received;
	// Replaces the first space alone: 'POST room.close' becomes 'POST
	// /api/v1/livechat/room.close'.
	expect(`${method} ${url}`).toBe(request.replace(' ', ' /api/v1/livechat/'));
	// An empty text stands for no body, and `JSON.parse` would throw on it. `deleteVisitor`
	// differs from that: it sends an empty object.
	expect(sent ? JSON.parse(sent) : undefined).toEqual(body);
	// Rows without a result leave the answer unchecked.
	if (result) expect(answer).toEqual(result);
});

test('a file goes out with the token as its only pass', async () => {
	await visitor.uploadFile({ rid: 'R', file: new Blob(['abc']) });
	const headers = received[0]?.headers ?? {};
	expect(received[0]?.url).toBe('/api/v1/livechat/upload/R');
	expect([headers['x-visitor-token'], headers['x-auth-token']]).toEqual(['T', undefined]);
	expect(headers['content-type']).not.toBe('application/json');
});

test('a visitor follows their chat by the token, which stays out of the log', async () => {
	const peer = await startPeer();
	const client = new LivechatClient({ host: peer.host });
	// Nobody logs in to this peer, so the token is set by hand, before `connect` has to hand it
	// over.
	client.credentials = { token: 'T' };
	const logged = jest.spyOn(client.logger, 'info');
	await client.connect();
	const agents: unknown[] = [];
	await client.onAgentChange('R', agent => agents.push(agent));
	// The change of status must not reach the listener: of the two events only the data of the
	// second, 'Ada', is expected.
	for (const event of [
		{ type: 'agentStatus', status: 'away' },
		{ type: 'agentData', data: 'Ada' }
	]) {
		peer.send({ msg: 'changed', collection: 'stream-livechat-room', fields: { args: [event] } });
	}
	await client.notifyVisitorTyping('R', 'Vera', true);
	const pass = { token: 'T', visitorToken: 'T' };
	// For arrays `toMatchObject` compares the length as well, so a fifth message would fail here,
	// and so would another order.
	expect(peer.received).toMatchObject([
		{ msg: 'connect' },
		{ method: 'livechat:setUpConnection', params: [{ token: 'T' }] },
		{ name: 'stream-livechat-room', params: ['R', { useCollection: false, args: [pass] }] },
		{ method: 'stream-notify-room', params: ['R/typing', 'Vera', true, { token: 'T' }] }
	]);
	expect(agents).toEqual(['Ada']);
	// Looks for the name of the field, since a lone 'T' could turn up in any logged text.
	expect(JSON.stringify(logged.mock.calls)).not.toContain('visitorToken');
	await client.disconnect();
	peer.close();
});
