/*
 * Checks the helpers for addresses that come from links: the form in which a workspace is known,
 * the host within an address, the scheme that a link ends up with, and the encoding.
 */
import { encodeAddress, ensureSecureProtocol, extractHostname, normalizeDeepLinkingServerHost } from './addresses';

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
	['https://chat.example.org:3000/path?x=1', 'chat.example.org'],
	['chat.example.org?x=1', 'chat.example.org'],
	['http://[2001:db8::7]:3000/path', '[2001:db8::7]']
])('the host of %p', (url, host) => {
	expect(extractHostname(url)).toBe(host);
});

// "wiki.example.org:8080" has a dot before the colon and digits after it, so it counts as host and
// port; "tel:112" has no dot and keeps its scheme.
test.each([
	['mailto:alice@example.org', 'mailto:alice@example.org'],
	['http://example.org', 'http://example.org'],
	['//example.org/a//b', 'https://example.org/a//b'],
	['example.org', 'https://example.org'],
	['wiki.example.org:8080/page', 'https://wiki.example.org:8080/page'],
	['tel:112', 'tel:112']
])('the link %p leads to %p', (url, target) => {
	expect(ensureSecureProtocol(url)).toBe(target);
});

test('an address is encoded once, and a stray "%" too', () => {
	// encodeURI turns "%20" into "%2520", which the second step takes back. The "%25" from "100%"
	// stays, as no two hex digits follow it. The lone surrogate has to be replaced first, because
	// encodeURI throws on one.
	expect(encodeAddress('https://a.example/ä%20b 100%?c=d&e=\ud800')).toBe(
		'https://a.example/%C3%A4%20b%20100%25?c=d&e=%EF%BF%BD'
	);
});
