/*
 * Checks what parseDeepLinking makes of a link: the first table pairs links with the object
 * expected, the second holds those that must give null.
 */
import { SHORT_LINK_HOST } from '@/lib/buildSettings';
import { parseDeepLinking } from './deepLinks';

const room = { kind: 'room', host: 'a' };

// In "a+b%2Bc" the plus becomes a space before decoding, so the encoded one survives: "a b+c".
// Fields without a value, such as "rid=" and "flag", are dropped. A rid keeps a link with an
// invitation path a room link.
test.each([
	['sorvel://room?host=a&rid=r1&messageId=m1', { ...room, rid: 'r1', messageId: 'm1' }],
	['room?host=a&path=a+b%2Bc&token=dG9rZW4==&rid=&flag', { ...room, path: 'a b+c', token: 'dG9rZW4==' }],
	// Only the app itself tells of its calls.
	['room?host=a&voipAcceptFailed=true&callId=c', room],
	[`https://${SHORT_LINK_HOST}/invite?host=a&path=invite%2Fx`, { kind: 'invitation', host: 'a', invitation: 'x' }],
	['invite?host=a&path=invite%2Fx&rid=r', { ...room, path: 'invite/x', rid: 'r' }],
	[
		'auth?type=oauth&credentialToken=t&credentialSecret=s',
		{ kind: 'login', type: 'oauth', credentialToken: 't', credentialSecret: 's' }
	],
	['sorvel://shareextension?url=a%20b+c%26d=e', { kind: 'shared', text: 'a b+c&d=e' }],
	['shareextension?mediaUris=file:///a,file:///b', { kind: 'shared', mediaUris: 'file:///a,file:///b' }]
])('%s', (url, link) => {
	expect(parseDeepLinking(url)).toEqual(link);
});

// Some fail for want of a field, as "room?rid=a" does without a host; in others decodeURIComponent
// throws, as for "%E0%A4%A", and the error is caught.
test.each([
	undefined,
	'',
	'sorvel://room?  ',
	'sorvel://room',
	'sorvel://rooms?rid=a',
	'https://elsewhere.example/room?rid=a',
	'sorvel://room?rid=a',
	'sorvel://auth?type=saml',
	'sorvel://room?host=%E0%A4%A',
	'sorvel://shareextension?url=100%'
])('%p is no link of the app, or leads nowhere', url => {
	expect(parseDeepLinking(url)).toBeNull();
});
