/*
 * Checks which headers requests carry: first by asking for an address's headers directly, then by
 * sending a real request to a local server that echoes what it received. Both tests store
 * credentials through `setBasicAuth`, and the module's lookup by address finds them again.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import fetchWithHeaders, { headers, setBasicAuth } from './httpIdentity';
import { requestHeaders } from './sdk/settings';

// As on a device: a browser lets no page choose the name.
jest.mock('@/platform/userAgentHeaders', () => jest.requireActual('../platform/userAgentHeaders.ts'));

// The lookup shortens an address only at slashes, so `/team/api/v1/me` leads back to `/team`, but
// `/teams` doesn't. The query is cut off first, and `wss` counts as `https`, while `http` stays a
// different place.
test.each([
	['https://chat.example', {}],
	['https://chat.example/teams', {}],
	['https://chat.example/team/api/v1/me?x=/', { Authorization: 'Basic c2VjcmV0' }],
	['wss://chat.example/team/websocket', { Authorization: 'Basic c2VjcmV0' }],
	['http://chat.example/team', {}],
	['https://chat.example.evil/team', {}]
])('credentials go with requests to their own workspace: %s', (address, credentials) => {
	setBasicAuth('https://chat.example/team', 'c2VjcmV0');
	expect(requestHeaders(address)).toEqual({ ...headers, ...credentials });
});

test('a request has the headers of its caller below those of the app', async () => {
	const server = createServer((request, response) => response.end(JSON.stringify(request.headers)));
	// Port 0 lets the system pick a free one, so the address is known only after listening has
	// begun.
	await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve));
	const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
	setBasicAuth(address, 'b3du');
	const own = { 'User-Agent': 'other', 'X-Own': 'yes' };
	const seen = await fetchWithHeaders(address, { headers: own }, response => response.json());
	server.close();
	// Node gives header names in lower case. The caller's `User-Agent` has lost to the app's, and
	// `X-Own`, which the app doesn't set, has come through.
	expect(seen).toMatchObject({
		authorization: 'Basic b3du',
		'user-agent': expect.stringMatching(/^VQ Mobile; android \S+; v\S+ \(\d+\)$/),
		'x-own': 'yes'
	});
});
