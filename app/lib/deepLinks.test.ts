/*
 * Checks `parseDeepLinking` from outside: well-formed links give their fields, all else gives
 * null, and hostile field names stay harmless.
 */
import { SHORT_LINK_HOST } from './buildSettings';
import { parseDeepLinking } from './deepLinks';

// In the last row "+" turns into a blank before decoding, so "a+b%2Bc" gives "a b+c", and only the
// first "=" divides a pair, so the token keeps its "==".
test.each([
	['sorvel://room?host=chat.example.org&rid=r1&messageId=m1', { host: 'chat.example.org', rid: 'r1', messageId: 'm1' }],
	[`https://${SHORT_LINK_HOST}/invite?host=a&path=invite%2Fx`, { host: 'a', path: 'invite/x' }],
	[
		'auth?type=oauth&credentialToken=t&credentialSecret=s',
		{ type: 'oauth', credentialToken: 't', credentialSecret: 's' }
	],
	['sorvel://shareextension?url=a%20b+c%26d=e', { text: 'a b+c&d=e', type: 'shareextension' }],
	[
		'sorvel://shareextension?mediaUris=file:///a,file:///b',
		{ mediaUris: 'file:///a,file:///b', type: 'shareextension' }
	],
	['sorvel://room?path=a+b%2Bc&token=dG9rZW4==&rid=&flag', { path: 'a b+c', token: 'dG9rZW4==', rid: '', flag: '' }]
])('%s', (url, params) => {
	expect(parseDeepLinking(url)).toEqual(params);
});

// The last two rows make `decodeURIComponent` throw, which must end in null too.
test.each([
	undefined,
	'',
	'sorvel://room?  ',
	'sorvel://room',
	'sorvel://rooms?rid=a',
	'https://elsewhere.example/room?rid=a',
	'sorvel://room?rid=%E0%A4%A',
	'sorvel://shareextension?url=100%'
])('%p is no link of the app', url => {
	expect(parseDeepLinking(url)).toBeNull();
});

test('no name in a link reaches the record behind all others', () => {
	const params = parseDeepLinking('sorvel://room?__proto__=x&constructor=y&rid=r');
	// Assigning `__proto__` could swap the prototype; `Object.fromEntries` defines an own field
	// instead.
	expect(Object.getPrototypeOf(params)).toBe(Object.prototype);
	expect(params?.rid).toBe('r');
});
