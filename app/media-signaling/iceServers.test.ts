/*
 * Checks how the text of the setting becomes a list of servers, and which of them a connection is
 * given. The tables run parseStringToIceServers first, then pass its result to usableIceServers
 * beside a server that is fine, so a bad entry has to drop out without taking its neighbour along.
 */
import type { IceServer } from '@/platform/calls/peerTypes';
import { parseStringToIceServers, usableIceServers } from './iceServers';

/**
 * Its encoded form in the table, me%40home:a%3Ab%2Cc, hides the signs that the text is split at,
 * because decoding comes after the splitting.
 */
const turn = { urls: 'turn:b.example:3478?transport=udp', username: 'me@home', credential: 'a:b,c' };

test.each<[string | undefined, object[]]>([
	[undefined, []],
	['  ', []],
	[' stun:a.example ', [{ urls: 'stun:a.example' }]],
	['stun:a.example, me%40home:a%3Ab%2Cc@turn:b.example:3478?transport=udp', [{ urls: 'stun:a.example' }, turn]],
	['me@home:secret@turn:b.example', [{ urls: 'turn:b.example' }]],
	['me@turn:b.example,:x@turn:c.example', [{ urls: 'turn:b.example' }, { urls: 'turn:c.example' }]],
	['stun:a.example,', [{ urls: 'stun:a.example' }, { urls: '' }]]
])('the setting "%s" lists its servers', (text, servers) => {
	expect(parseStringToIceServers(text)).toEqual(servers);
});

test('a list that can’t be read is refused as a whole', () => {
	// The lone percent sign makes decodeURIComponent throw, and the good first server isn't
	// returned either.
	expect(() => parseStringToIceServers('stun:a.example,a%:b@turn:b.example')).toThrow();
});

test.each([
	['stun:a.example', true],
	['stuns:a.example:65535', true],
	['stun:[2001:db8::1]:3478', true],
	['me:secret@turn:b.example:3478?transport=udp', true],
	['', false],
	['a.example', false],
	['turn:b.example', false],
	['stun:a.example:3478?transport=udp', false],
	['stun:', false],
	['stun:a.example:abc', false],
	['stun:a.example:65536', false],
	['stun:a.example:0', false],
	['stun:a example', false],
	['me:secret@turn:b.example?transport=sctp', false]
])('of a list with the server "%s", a connection gets it: %s', (item, isUsable) => {
	const [server, other] = parseStringToIceServers(`${item},stun:other.example`);
	expect(usableIceServers([server, other] as IceServer[])).toEqual(isUsable ? [server, other] : [other]);
});
