import UserPreferences from '@/database/userPreferences';
import { BASIC_AUTH_KEY } from '@/server/httpIdentity';
import { basicAuth, completeUrl } from './typedAddress';

test.each([
	// A name is completed, but not what is on its way to "https" or "localhost".
	['', ''],
	['ab', 'ab'],
	['acme', 'https://acme.sorvel.example'],
	[' my _team-1 ', 'https://my_team-1.sorvel.example'],
	['http', 'http'],
	['loca', 'loca'],
	['localhos', 'localhos'],
	['localhost3000', 'localhost3000'],
	// Hosts get their scheme.
	['localhost', 'http://localhost'],
	['localhost:3000', 'http://localhost:3000'],
	['chat.example.com', 'https://chat.example.com'],
	['192.168.0.7:3000', 'https://192.168.0.7:3000'],
	['http://chat.example.com', 'http://chat.example.com'],
	['Http://Ann:Secret@Chat.example.com', 'http://Chat.example.com'],
	['chat.example.com/', 'https://chat.example.com'],
	// Anything else stays as it is, but for slashes and credentials.
	['chat.example.com/team', 'chat.example.com/team'],
	['https://Chat.example.com:443/team//', 'https://Chat.example.com:443/team'],
	['https:\\\\chat.example.com\\', 'https://chat.example.com/'],
	['https://ann:secret@chat.example.com:8443/team?x#y', 'https://chat.example.com:8443'],
	['https://chat.example.com\\@other.example', 'https://chat.example.com/@other.example']
])('"%s" leads to "%s"', (typed, address) => {
	expect(completeUrl(typed)).toBe(address);
});

test('credentials are kept as they are meant, for their workspace only', () => {
	const kept = (server: string) => {
		const value = UserPreferences.getString(`${BASIC_AUTH_KEY}-${server}`);
		return value && Buffer.from(value, 'base64').toString();
	};
	const a = 'https://a.example';
	basicAuth(a, 'https://ann:p%40ß:w@a.example/x');
	basicAuth('https://b.example', 'https://b.example');
	expect([kept(a), kept('https://b.example')]).toEqual(['ann:p@ß:w', null]);

	basicAuth(a, 'a.example');
	expect(kept(a)).toBe('ann:p@ß:w');
	basicAuth(a, 'https://100%@a.example');
	expect(kept(a)).toBe('100%:');
});
