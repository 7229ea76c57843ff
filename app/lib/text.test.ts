import {
	capitalize,
	encodeAddress,
	ensureSecureProtocol,
	extractHostname,
	inPieces,
	isImageBase64,
	isValidEmail,
	normalizeDeepLinkingServerHost,
	normalizeStatusExpiresAt,
	parseJson
} from './text';

test.each([
	['chat.example.org', 'https://chat.example.org'],
	['http://chat.example.org/', 'https://chat.example.org'],
	['https://chat.example.org/team/', 'https://chat.example.org/team'],
	['httpd.example.org', 'https://httpd.example.org'],
	['http://localhost:3000/', 'http://localhost:3000'],
	['localhost:3000', 'http://localhost:3000'],
	['localhost.evil.example', 'https://localhost.evil.example'],
	['http://localhost.evil.example', 'https://localhost.evil.example'],
	['http://localhost:80@evil.example', 'https://localhost:80@evil.example'],
	['', ''],
	[undefined, '']
])('the workspace that a link calls %p is %p', (host, address) => {
	expect(normalizeDeepLinkingServerHost(host)).toBe(address);
});

test.each([
	['alice@example.org', true],
	['alice.b+c@mail.example.org', true],
	['"alice b"@example.org', true],
	['alice@[127.0.0.1]', true],
	['alice..b@example.org', false],
	['alice@example', false],
	['alice@example.o', false],
	['alice@example.org\n', false],
	['to alice@example.org', false]
])('%p as an e-mail address: %p', (text, valid) => {
	expect(isValidEmail(text)).toBe(valid);
});

test.each([
	['https://chat.example.org:3000/path?x=1', 'chat.example.org'],
	['chat.example.org?x=1', 'chat.example.org']
])('the host of %p', (url, host) => {
	expect(extractHostname(url)).toBe(host);
});

test.each([
	['mailto:alice@example.org', 'mailto:alice@example.org'],
	['http://example.org', 'http://example.org'],
	['//example.org/a//b', 'https://example.org/a//b'],
	['example.org', 'https://example.org']
])('the link %p leads to %p', (url, target) => {
	expect(ensureSecureProtocol(url)).toBe(target);
});

test('an address is encoded once, and a stray "%" too', () => {
	expect(encodeAddress('https://a.example/ä%20b 100%?c=d&e=\ud800')).toBe(
		'https://a.example/%C3%A4%20b%20100%25?c=d&e=%EF%BF%BD'
	);
});

test.each([
	['A', 20],
	['👩‍👩‍👧 ', 100]
])('2000 times %j come in pieces that cut no character', (character, least) => {
	const pieces = [inPieces(character.repeat(2000))].flat();
	expect(pieces.join('')).toBe(character.repeat(2000));
	expect(pieces.length).toBeGreaterThanOrEqual(least);
	expect(pieces.filter(piece => /^\u200D|\u200D$/.test(piece))).toEqual([]);
});

test('values that come as text or not at all', () => {
	expect([capitalize('éa B'), capitalize(''), capitalize(7)]).toEqual(['Éa B', '', '']);
	expect([parseJson('{'), parseJson('1.5')]).toEqual(['{', 1.5]);
	expect(normalizeStatusExpiresAt({ $date: 0 })).toBe('1970-01-01T00:00:00.000Z');
	expect(normalizeStatusExpiresAt('2026-01-02T03:04:05+01:00')).toBe('2026-01-02T02:04:05.000Z');
	expect(['', null, 'soon'].map(normalizeStatusExpiresAt)).toEqual([undefined, undefined, undefined]);
	expect(
		['data:image/png;base64,AA==', 'data:text/plain;base64,AA==', 'data:image/svg+xml;base64,AA', ''].map(isImageBase64)
	).toEqual([true, false, false, false]);
});
