/*
 * Checks the way from a raw message to its stored form, and the limits on what is taken over. Most
 * cases go through `normalize`, which supplies the two ids and calls `normalizeMessage` alone.
 * `buildMessage` is called where the fields it lays over that result matter, and `checkMessages`
 * runs first where the input is malformed. The last case tries the link helpers by themselves.
 */
import type { Attachment } from '@/database/models/values';
import { checkMessages } from '@/server/calls/messages';
import { buildMessage, normalizeMessage } from './normalizeMessage';
import { messagesStatus } from './status';
import { buildImageURL, parseUrls } from './urlPreviews';

const normalize = (fields: object) => normalizeMessage({ _id: 'abc', rid: 'room', ...fields });

it('fills what the workspace leaves out', () => {
	// `toEqual` passes over keys that are undefined, and the time can only be matched by type, as
	// it falls back to the present.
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
	// `toMatchObject` couldn't show that a key is absent. With `autoTranslate` set here, a message
	// without translations would count as translated.
	expect(normalize({ translations: {} })).not.toHaveProperty('autoTranslate');
});

it('takes no words of the workspace for those of an encrypted message', () => {
	const forged = {
		md: [{ type: 'A' }],
		blocks: [{ type: 'B' }],
		urls: [{ url: 'https://c' }],
		translations: { de: 'D' }
	};
	// These values replace what `normalizeMessage` has kept, so they must be spread after its
	// result.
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
	// The null and the numeric `_id` cost the whole entry, while the third loses just its wrong
	// parts: of `['bob', 5]`, `['bob']` remains.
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

it('takes no more than a reader can use', () => {
	const many = <Item>(item: Item) => Array.from({ length: 150 }, () => item);
	const reactions = Object.fromEntries(many(0).map((_, index) => [`:${index}:`, { usernames: ['bob'] }]));
	const urls = many({ url: 'https://a.example', meta: {} });
	const count = (some: readonly Attachment[] = []): number =>
		some.reduce((sum, { attachments }) => sum + 1 + count(attachments), 0);
	// The limit on attachments holds for the whole tree: 150 quotes with 150 inner ones each come
	// to 100 in all, not 100 per level.
	const message = normalize({ reactions, urls, attachments: many({ attachments: many({ text: 'a' }) }) });
	expect([message.reactions.length, message.urls.length, count(message.attachments)]).toEqual([100, 100, 100]);
});

it('makes a drawing a file, as it can be made to stop whatever draws it', () => {
	// Either the type or the ending gives a drawing away, the latter in capitals and before a
	// query too.
	const drawings = [
		{ image_url: '/file/1/plan', image_type: 'image/svg+xml', title: 'Plan' },
		{ image_url: '/file/1/plan.SVG?x=1' }
	];
	const file = { type: 'file', fields: [], attachments: [] };
	expect(normalize({ attachments: drawings }).attachments).toEqual([
		{ ...file, image_type: 'image/svg+xml', title: 'Plan', title_link: '/file/1/plan' },
		{ ...file, title: 'plan.SVG', title_link: '/file/1/plan.SVG?x=1' }
	]);
});

// An empty list is truthy, so it yields false, whereas a missing one leaves the key out.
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
	// The first link has no `meta` and the second is marked `ignoreParse`. The third gets `_id` 0
	// although it stood at index 2, so ids number the links that are kept.
	expect(parseUrls(urls)).toEqual([
		{ _id: 0, title: 'C', description: undefined, image: 'https://c.example/c.png?a=1&b=2', url: urls[2]?.url }
	]);
	expect(buildImageURL('https://c.example', 'https://d.example//x.png')).toBe('https://d.example//x.png');
	expect(buildImageURL('no address', 'x.png')).toBeUndefined();
});
