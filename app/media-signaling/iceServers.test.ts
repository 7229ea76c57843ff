import { parseStringToIceServers, usableIceServers } from './iceServers';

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

test('a list that can’t be read is refused as a whole, and single servers that can’t be used are left out', () => {
	expect(() => parseStringToIceServers('stun:a.example,a%:b@turn:b.example')).toThrow();
	jest.spyOn(console, 'error').mockImplementation(() => {});
	const stun = { urls: 'stun:a.example' };
	expect(usableIceServers([{ urls: '' }, { urls: 'a.example' }, { urls: 'turn:b.example' }, stun, turn])).toEqual([
		stun,
		turn
	]);
});
