/*
 * Checks which address getAvatarURL chooses for a picture (the one given, an external service, the
 * delivery network or the workspace) and which query it adds. Most cases are partial sources laid
 * over a common server and version, and addresses are compared as whole strings, so the order of
 * the parameters counts.
 */
import { type AvatarSource, formatUrl, getAvatarURL } from './avatarUrl';

const server = 'https://chat.example';
/**
 * The login is added only when all three fields are set and the address lies on the workspace's
 * own origin. The open workspace sets the flag to false after this spread and so gets no token.
 */
const login = { userId: 'uid', token: 'secret', blockUnauthenticatedAccess: true };
const templates = {
	avatarExternalProviderUrl: ' https://people.example/{username}/ ',
	roomAvatarExternalProviderUrl: 'https://rooms.example/{roomId}'
};
/**
 * The size follows directly; 25 is the default where a case names none.
 */
const picture = 'format=png&size=';

// The page has one pixel for each unit of the layout.
test.each<[string, AvatarSource, string]>([
	['a user', { type: 'd', text: 'bob' }, `${server}/avatar/bob?${picture}25`],
	['a room', { type: 'c', text: 'general', rid: 'r1', size: 30 }, `${server}/avatar/room/r1?${picture}30`],
	[
		'a room of an old workspace',
		{ type: 'c', text: 'general', rid: 'r1', serverVersion: '3.5.9' },
		`${server}/avatar/@general?${picture}25`
	],
	['a room without an id', { type: 'p' }, `${server}/avatar/@?${picture}25`],
	[
		'a private workspace',
		{ type: 'd', text: 'bob', ...login, avatarETag: 'v2' },
		`${server}/avatar/bob?${picture}25&vq_token=secret&vq_uid=uid&etag=v2`
	],
	[
		'an open workspace',
		{ type: 'd', text: 'bob', ...login, blockUnauthenticatedAccess: false },
		`${server}/avatar/bob?${picture}25`
	],
	[
		'a delivery network',
		{ type: 'd', avatar: '/avatar/bob', cdnPrefix: ' https://cdn.example// ' },
		`https://cdn.example/avatar/bob?${picture}25`
	],
	['no delivery network', { type: 'd', text: 'bob', cdnPrefix: 'cdn.example' }, `${server}/avatar/bob?${picture}25`],
	[
		'an external service',
		{ type: 'd', text: 'bob', serverVersion: '6.11.0', ...login, ...templates },
		`https://people.example/bob?${picture}25`
	],
	[
		'an external service for rooms',
		{ type: 'c', rid: 'r1', serverVersion: '3.8.0', ...templates },
		`https://rooms.example/r1?${picture}25`
	],
	[
		'an external service before it took rooms',
		{ type: 'c', rid: 'r1', serverVersion: '3.7.9', ...templates },
		`${server}/avatar/room/r1?${picture}25`
	],
	[
		'a workspace that asks the service itself',
		{ type: 'd', text: 'bob', serverVersion: '6.12.0', ...templates },
		`${server}/avatar/bob?${picture}25`
	],
	['an address', { avatar: 'https://elsewhere.example/a.png', ...login }, 'https://elsewhere.example/a.png'],
	['an inline picture', { avatar: 'data:image/png;base64,AA', ...templates }, 'data:image/png;base64,AA'],
	['a name that would end the path', { type: 'd', text: 'a#b?c%d/e' }, `${server}/avatar/a%23b%3Fc%25d/e?${picture}25`],
	[
		'a name that would lead out of the path',
		{ type: 'c', text: 'x/../../api' },
		`${server}/avatar/@x%2F..%2F..%2Fapi?${picture}25`
	]
])('%s', (_, source, address) => {
	// The case is spread last, so its own version replaces 7.0.0. From 6.12.0 on the templates are
	// ignored, which is why the cases that expect an external service name an older version.
	expect(getAvatarURL({ server, serverVersion: '7.0.0', ...source })).toBe(address);
});

test.each(['.evil.example/x', '@evil.example/x', '//evil.example/x'])(
	'the login stays with the workspace whatever path a message names: %s',
	avatar => {
		const address = new URL(getAvatarURL({ server, avatar, ...login }));
		expect(address.origin).toBe(server);
	}
);

it('joins what the address already asks for', () => {
	// The "?" after "/bob" makes formatUrl go on with "&" instead of starting a second query.
	expect(formatUrl('https://people.example/bob?v=1', 20, '&x=1')).toBe(
		`https://people.example/bob?v=1&${picture}20&x=1`
	);
});
