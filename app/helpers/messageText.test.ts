/*
 * Checks the texts that stand in for or beside a message's own: counts of replies, system
 * messages, and translations of messages and attachments. They are compared with their English
 * wording, so a changed translation key or placeholder shows up here too.
 */
import {
	DISCUSSION,
	formatMessageCount,
	getInfoMessage,
	getMessageFromAttachment,
	getMessageTranslation,
	getPreviewMessageFromAttachment,
	messageHaveAuthorName,
	THREAD,
	withoutAuthor
} from './messageText';

// 999 is the last number told exactly. For nothing to count, a discussion has a text and a thread
// has none.
test.each([
	[0, 'No messages yet', null],
	[undefined, 'No messages yet', null],
	[-1, 'No messages yet', null],
	[1, '1 message', '1 reply'],
	[999, '999 messages', '999 replies'],
	[1000, '+999 messages', '+999 replies']
])('%p messages or replies', (count, messages, replies) => {
	expect(formatMessageCount(count, DISCUSSION)).toBe(messages);
	expect(formatMessageCount(count, THREAD)).toBe(replies);
});

// A started call names its author within the text, so no name stands before it.
// `livechat_video_call` has an author but no text. `constructor` exists on every plain object, and
// only a lookup of own keys keeps it out.
test.each([
	['uj', 'joined the channel', true],
	['r', 'changed room name to: text', true],
	['subscription-role-added', 'defined text as owner', true],
	['omnichannel_placed_chat_on_hold', 'Chat on hold: later', true],
	['livechat_transfer_history', 'New chat transfer: bob returned the chat to the queue', true],
	['jitsi_call_started', 'Call started by bob', false],
	['livechat_video_call', 'Unsupported system message', true],
	['constructor', 'Unsupported system message', false]
])('a system message of type %s', (type, text, hasAuthor) => {
	const message = { type, msg: 'text', role: 'owner', comment: 'later', author: { username: 'bob' } };
	expect(getInfoMessage(message)).toBe(text);
	expect(messageHaveAuthorName(type)).toBe(hasAuthor);
});

test('a system message reads on without the name of its author', () => {
	expect(withoutAuthor('ने emil को हटाया')).toBe('emil को हटाया');
	expect(withoutAuthor('removed emil')).toBe('removed emil');
});

test('a translation is shown when there is one with a text', () => {
	// The empty French value counts as no translation, so the result is null.
	const translations = [
		{ language: 'de', value: 'Hallo' },
		{ language: 'fr', value: '' }
	];
	expect(['de', 'fr', 'es', undefined].map(language => getMessageTranslation({ translations }, language))).toEqual([
		'Hallo',
		null,
		null,
		null
	]);
	const attachment = { title: 'Title', description: '', translations: { de: 'Bild' } };
	expect(getMessageFromAttachment(attachment, 'de')).toBe('Bild');
	// An empty description still counts as given; the title steps in only when there is none, as
	// in the next case.
	expect(getPreviewMessageFromAttachment(attachment, 'fr')).toBe('');
	expect(getPreviewMessageFromAttachment({ title: 'Title' })).toBe('Title');
});
