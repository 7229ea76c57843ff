/*
 * Checks which address an attachment is loaded from, and above all when that address carries the
 * user's login. Each case fills a new store with the settings for protected files and the delivery
 * network, then compares the address or searches it for the token. The later tables hold addresses
 * that resemble the workspace's own but lead elsewhere.
 */
import { legacy_createStore as createStore } from 'redux';
import { addSettings } from '@/store/actions/settings';
import { initStore, store } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { formatAttachmentUrl } from './attachmentUrl';

const server = 'https://chat.example.org/team';
const login = 'vq_token=secret&vq_uid=carolId';
const cdn = { CDN_PREFIX: ' https://cdn.example.org/files// ' };

const format = (settings: Record<string, string | boolean>, url: string, source?: string, address = server) => {
	initStore(createStore(rootReducer));
	store.dispatch(addSettings(settings));
	return formatAttachmentUrl(url, 'carolId', 'secret', address, source);
};

// A prefix without a scheme is passed over in favour of the server. An address that already has a
// token is only encoded: `ä` becomes `%C3%A4`, while `%20` isn't encoded twice.
test.each([
	['/file-upload/a/b c.png', {}, `${server}/file-upload/a/b c.png`],
	['/a.png', cdn, 'https://cdn.example.org/files/a.png'],
	['/a.png', { CDN_PREFIX: 'cdn.example.org' }, `${server}/a.png`],
	['https://elsewhere.example/a.png', {}, 'https://elsewhere.example/a.png'],
	['https://chat.example.org/ä%20b?vq_token=x', {}, 'https://chat.example.org/%C3%A4%20b?vq_token=x'],
	['data:image/png;base64,AA==', {}, 'data:image/png;base64,AA=='],
	['file:///a.png', {}, 'file:///a.png']
])('an open file %s with %j loads from %s', (url, settings, address) => {
	expect(format(settings, url)).toBe(address);
});

test('a source outside the workspace is loaded itself', () => {
	const url = 'https://chat.example.org/team/preview.png';
	expect(format({}, url, 'https://elsewhere.example/a.png')).toBe('https://elsewhere.example/a.png');
	// A source within the workspace changes nothing, and the given address is used.
	expect(format({}, url, `${server}/a.png`)).toBe(url);
});

test.each([
	['/a.png?x=1', {}, `${server}/a.png?x=1&${login}`],
	[`${server}/a.png`, {}, `${server}/a.png?${login}`],
	['a.png', cdn, `https://cdn.example.org/files/a.png?${login}`],
	['https://cdn.example.org/files/a.png', cdn, `https://cdn.example.org/files/a.png?${login}`]
])('the protected file %s with %j loads with the login', (url, settings, address) => {
	expect(format({ ...settings, FileUpload_ProtectFiles: true }, url)).toBe(address);
});

// Some differ in origin, by a longer host, a host behind `@` or another scheme. Others share the
// origin but leave the folder: `/teammate/a/` doesn't start with `/team/`, because the base is
// compared with its closing slash.
test.each([
	'https://chat.example.org.evil.example/team/a',
	'https://chat.example.org@evil.example/team/a',
	'https://chat.example.org/teammate/a',
	'https://chat.example.org/team/../other/a',
	'http://chat.example.org/team/a',
	'https://cdn.example.org/files.evil/a',
	'/../other/a'
])('the login never goes to %s', url => {
	expect(format({ ...cdn, FileUpload_ProtectFiles: true }, url)).not.toContain('secret');
});

// This server has no path, so a text joined straight to it would lengthen or replace the host.
test.each(['@evil.example/a', '.evil.example/a', ':80@evil.example/a', '//evil.example/a', '\\evil.example/a'])(
	'the path %s stays on the workspace',
	path => {
		const address = format({ FileUpload_ProtectFiles: true }, path, undefined, 'https://chat.example.org');
		expect(new URL(address).host).toBe('chat.example.org');
	}
);
