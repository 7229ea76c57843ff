/*
 * Pins down, as tables of addresses, how a conference's address is opened, passed on to guests and
 * read for its room, and what the page's next address means for the call. The functions are pure,
 * so each row stands alone and needs no setup.
 */
import { callUrlOf, getRoomIdFromJitsiCallUrl, guestLinkOf, meaningOf } from './conferenceAddress';

/**
 * Order matters here, as the results are compared as whole strings.
 */
const OPTIONS = 'config.disableDeepLinking=true&config.reducedUIEnabled=true&config.channelLastN=4';

// The address's own options come first and ours last. `startWithVideoMuted=false` is dropped while
// `=true` is kept, and double quotes become single ones.
test.each([
	['https://meet.example/room', `https://meet.example/room#${OPTIONS}`],
	['https://meet.example/room?jwt=t#config.a=1', `https://meet.example/room?jwt=t#config.a=1&${OPTIONS}`],
	['https://meet.example/room#config.startWithVideoMuted=false', `https://meet.example/room#${OPTIONS}`],
	[
		'https://meet.example/room#config.startWithVideoMuted=false&config.a="b"',
		`https://meet.example/room#config.a='b'&${OPTIONS}`
	],
	[
		'https://meet.example/room#config.startWithVideoMuted=true',
		`https://meet.example/room#config.startWithVideoMuted=true&${OPTIONS}`
	]
])('the page of %s is opened with its options and ours', (url, opened) => {
	expect(callUrlOf(url)).toBe(opened);
});

test('a guest gets neither the login nor the options of whoever invites them', () => {
	const link = new URL(guestLinkOf('https://meet.example/room?jwt=secret&lang=de#config.a=1', { audioOnly: true }));
	expect(link.search).toBe('?lang=de');
	// The whole set is compared, so an option such as `config.a` slipping through from the host's
	// address would fail. Parsing has already undone the percent encoding.
	expect(Object.fromEntries(new URLSearchParams(link.hash.slice(1)))).toEqual({
		'config.prejoinPageEnabled': 'true',
		'config.subject': 'In a private conference',
		'config.hideDisplayName': 'true',
		'userInfo.displayName': '"Guest"',
		'config.startWithVideoMuted': 'true'
	});
	// With `jwt` as the only parameter, no bare `?` may remain. Without `audioOnly` the name comes
	// last, its closing quote encoded as `%22`.
	expect(guestLinkOf('https://meet.example/room?jwt=secret')).toMatch(/^https:\/\/meet\.example\/room#.*Guest%22$/);
});

/**
 * The query holds both words that are looked for, yet the room's own page must stay: only the path
 * is searched for them.
 */
const DISCLOSURE = 'https://meet.example/disclosure?jwt=auth-static-close';

// Parts of the room's own path are ignored: for `/team/close3.html` in `/team/disclosure`,
// `close3.html` is left and means the end. Names are compared decoded, so `%64isclosure` equals
// `disclosure`. An address that names no room can't be left for elsewhere, hence the last row.
test.each([
	[DISCLOSURE, `${DISCLOSURE}#config.a=1`, 'stays'],
	[DISCLOSURE, 'about:blank', 'stays'],
	[DISCLOSURE, 'https://login.example/?return=disclosure', 'stays'],
	[DISCLOSURE, 'https://meet.example/disclosure/close', 'end'],
	[DISCLOSURE, 'https://meet.example/static/close3.html', 'end'],
	[DISCLOSURE, 'https://meet.example/', 'end'],
	[DISCLOSURE, 'https://meet.example/static/auth-static.html?room=disclosure', 'login'],
	['https://meet.example/team/disclosure', 'https://meet.example/team/disclosure#config.a=1', 'stays'],
	['https://meet.example/team/disclosure', 'https://meet.example/team/close3.html', 'end'],
	['https://meet.example/%64isclosure', 'https://meet.example/disclosure', 'stays'],
	['https://meet.example/ana%20x%20bo', 'https://meet.example/ana x bo', 'stays'],
	['https://meet.example/', 'https://meet.example/elsewhere', 'stays']
])('in %s, going on to %s means: %s', (url, next, meaning) => {
	expect(meaningOf(next, url)).toBe(meaning);
});

// Only the first part of the path counts, so `/room/close` still gives `room`. An address with no
// path or no http scheme has no room.
test.each([
	['https://meet.example/room?jwt=a/b#c', 'room'],
	['http://meet.example/room/close', 'room'],
	['https://meet.example', undefined],
	['meet.example/room', undefined],
	['', undefined]
])('the room of %s is %s', (url, room) => {
	expect(getRoomIdFromJitsiCallUrl(url)).toBe(room);
});
