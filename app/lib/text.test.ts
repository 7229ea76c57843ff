/*
 * Holds the text helpers to their edge cases: a table of addresses for the e-mail pattern, then
 * one test where wrong types, broken JSON and unreadable dates give a fallback value instead of an
 * exception.
 */
import { capitalize, isImageBase64, isValidEmail, normalizeStatusExpiresAt, parseJson } from './text';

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

test('values that come as text or not at all', () => {
	expect([capitalize('éa B'), capitalize(''), capitalize(7)]).toEqual(['Éa B', '', '']);
	expect([parseJson('{'), parseJson('1.5')]).toEqual(['{', 1.5]);
	expect(normalizeStatusExpiresAt({ $date: 0 })).toBe('1970-01-01T00:00:00.000Z');
	expect(normalizeStatusExpiresAt('2026-01-02T03:04:05+01:00')).toBe('2026-01-02T02:04:05.000Z');
	// 'soon' makes an invalid date, on which toISOString would throw.
	expect(['', null, 'soon'].map(normalizeStatusExpiresAt)).toEqual([undefined, undefined, undefined]);
	// The svg type fails because only letters may stand between the slash and the semicolon.
	expect(
		['data:image/png;base64,AA==', 'data:text/plain;base64,AA==', 'data:image/svg+xml;base64,AA', ''].map(isImageBase64)
	).toEqual([true, false, false, false]);
});
