/*
 * Checks how a file's name is shown, taken from an address, chosen for a medium and made fit for
 * storage. The names come from outside, so many cases are broken escapes, hidden path separators
 * or missing parts.
 */
import { getFilename, getFilenameFromUri, sanitizeFileName, shownFileName } from './fileNames';

// `50%25 off%20now.txt` would decode to `50% off now.txt`, but encoding that again also escapes
// the first space. The two differ, so the name was never an encoded one and stays.
it.each([
	['my%20file.pdf', 'my file.pdf'],
	['a%2Fb.txt', 'a_b.txt'],
	['r%C3%A9sum%C3%A9.pdf', 'résumé.pdf'],
	['100%.txt', '100%.txt'],
	['50%25 off%20now.txt', '50%25 off%20now.txt'],
	['%2e%2e', '%2e%2e'],
	['%2F..%0A', '_..'],
	['holiday-\u202egpj.apk', 'holiday-gpj.apk']
])('%s reads %s', (name, shown) => expect(shownFileName(name)).toBe(shown));

it.each([
	['https://a.example/f/b%20c.png?x=1#y', 'b c.png'],
	['https://a.example/f/100%.png', '100%.png'],
	['https://a.example/f/', undefined],
	[undefined, undefined]
])('the file at %s is named %s', (uri, name) => expect(getFilenameFromUri(uri)).toBe(name));

// `m4a` is kept only when a MIME type is given; without one, audio becomes `mp3`.
it.each([
	[{ type: 'audio', mimeType: 'audio/aac', url: '/u1/recording' }, 'recording.aac'],
	[{ type: 'image', mimeType: 'image/png', url: '/u1/wheel.gif' }, 'wheel.gif'],
	[{ type: 'audio', url: '/u1/voice.m4a' }, 'voice.mp3'],
	[{ type: 'audio', mimeType: 'audio/aac', url: '/u1/voice.m4a' }, 'voice.m4a'],
	[{ type: 'video', mimeType: 'video/quicktime', url: '/u1/clip.mp4' }, 'clip.mov'],
	[{ type: 'image', mimeType: 'image/jpeg', title: 'My%20cat.png', url: '/u1/x' }, 'My cat.jpg'],
	[{ type: 'image', mimeType: 'image/png', title: 'My cat.png', url: '/u1/x' }, 'My cat.png'],
	[{ type: 'image', mimeType: 'image/png', title: 'My cat', url: '/u1/' }, 'file.png']
] as const)('%j is named %s', (medium, name) => expect(getFilename(medium)).toBe(name));

it.each([
	'../up.png',
	'a.b/..\\c%2F',
	'a.tar/../../x',
	'..',
	'',
	'plain',
	'Minutes v1. final draft?#2',
	`${'й'.repeat(300)}.jpg`
])('%s is stored as one segment of a path', name => {
	const stored = sanitizeFileName(name);
	expect(stored).toMatch(/^[^/\\%\s?#]+$/);
	// Both would pass the pattern above, but mean a folder.
	expect(['.', '..']).not.toContain(stored);
	expect(new TextEncoder().encode(stored).length).toBeLessThan(255);
});
