import { checkMessages } from '@/server/messages';
import { buildMessage, normalizeMessage } from './normalizeMessage';
import { messagesStatus } from './status';
import { buildImageURL, parseUrls } from './urlPreviews';

const normalize = (fields: object) => normalizeMessage({ _id: 'abc', rid: 'room', ...fields });

it('fills what the workspace leaves out', () => {
	expect(buildMessage({ _id: 'abc', rid: 'room' })).toEqual({
		_id: 'abc',
		rid: 'room',
		t: null,
		e2e: null,
		status: messagesStatus.SENT,
		attachments: [],
		reactions: [],
		urls: [],
		unread: false,
		_updatedAt: expect.any(Date)
	});
});

it('lists reactions and translations, which come by emoji and by language', () => {
	const reactions = { ':smile:': { usernames: ['bob'], names: ['Bob'] } };
	expect(normalize({ reactions, translations: { de: 'Hallo' } })).toMatchObject({
		reactions: [{ _id: 'abc:smile:', emoji: ':smile:', usernames: ['bob'], names: ['Bob'] }],
		translations: [{ _id: 'abcde', language: 'de', value: 'Hallo' }],
		autoTranslate: true
	});
	expect(normalize({ translations: {} })).not.toHaveProperty('autoTranslate');
});

it('takes no words of the workspace for those of an encrypted message', () => {
	const forged = {
		md: [{ type: 'A' }],
		blocks: [{ type: 'B' }],
		urls: [{ url: 'https://c' }],
		translations: { de: 'D' }
	};
	expect(buildMessage({ _id: 'abc', rid: 'room', t: 'e2e', ...forged })).toMatchObject({
		md: null,
		blocks: null,
		urls: [],
		translations: []
	});
});

it('takes of a message what makes sense, and no message without its essentials', () => {
	const id = { _id: 'abc', rid: 'room' };
	const reactions = { ':x:': null, ':y:': { usernames: ['bob', 5] } };
	const wrong = { ...id, msg: 5, reactions, attachments: [null, { title: 5, text: 'a' }], urls: 'x', md: [5] };
	const [message, ...others] = checkMessages([null, { ...id, _id: 5 }, wrong], 'history').map(normalizeMessage);
	expect(message).toEqual({
		...id,
		attachments: [{ text: 'a', fields: [], attachments: [] }],
		reactions: [{ _id: 'abc:y:', emoji: ':y:', usernames: ['bob'] }],
		urls: [],
		unread: false,
		_updatedAt: expect.any(Date)
	});
	expect(others).toEqual([]);
});

it('reads attachments at every depth', () => {
	const ts = '2024-05-01T10:00:00.000Z';
	const [quote] = normalize({ attachments: [{ ts, attachments: [{ ts }] }] }).attachments;
	const inner = { ts: new Date(ts), fields: [], attachments: [] };
	expect(quote).toEqual({ ...inner, attachments: [inner] });
});

it.each([
	[[], false],
	[[{ _id: 'alice' }], true],
	[true, true],
	[undefined, undefined]
])('reads the stars %j as %s', (starred, expected) => {
	expect(normalize({ starred }).starred).toBe(expected);
});

it('keeps previews of links that say something about themselves', () => {
	const urls = [
		{ url: 'https://a.example' },
		{ url: 'https://b.example', meta: { ogTitle: 'B' }, ignoreParse: true },
		{ url: 'https://c.example/news/1', meta: { pageTitle: 'C', ogImage: '/c.png?a=1&amp;b=2' } }
	];
	expect(parseUrls(urls)).toEqual([
		{ _id: 0, title: 'C', description: undefined, image: 'https://c.example/c.png?a=1&b=2', url: urls[2]?.url }
	]);
	expect(buildImageURL('https://c.example', 'https://d.example//x.png')).toBe('https://d.example//x.png');
	expect(buildImageURL('no address', 'x.png')).toBeUndefined();
});
