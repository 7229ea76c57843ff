/*
 * Runs formatLastMessage over a table of room types and messages as alice reads them, then checks
 * real names separately. The fixtures are spread into the messages, and where fields clash the
 * later one wins, as in the sealed message whose e2e becomes 'done'.
 */
import { formatLastMessage } from './formatLastMessage';

const bob = { _id: 'b', username: 'bob', name: 'Bob Lindqvist' };
/**
 * Has no name, which tests the fallback to the username.
 */
const alice = { _id: 'a', username: 'alice' };
const file = { attachments: [{ title: 'a.png' }] };
/**
 * Alone, this link leaves no words to show, so the text of the quote is used. Words that follow it
 * win over the quote.
 */
const link = '[ ](https://x.y/channel/general?msg=1)\n';
const quote = (text: string) => ({ attachments: [{ message_link: 'https://x.y/channel/general?msg=1', text }] });
const sealed = { t: 'e2e', e2e: 'pending' };

test.each([
	['c', { u: bob, msg: 'Hi' }, 'bob: Hi'],
	['d', { u: bob, msg: 'Hi' }, 'Hi'],
	['d', { u: alice, msg: 'Hi' }, 'You: Hi'],
	['c', { u: bob }, 'bob'],
	['c', { u: bob, msg: 'مرحبا' }, '\u200f\u2068bob\u2069: مرحبا'],
	['c', { msg: 'Nobody' }, 'No message'],
	['c', undefined, 'No message'],
	['d', { u: bob, msg: '', ...file }, 'bob sent an attachment'],
	['c', { u: alice, ...file }, 'You sent an attachment'],
	['c', { u: bob, msg: 'See', ...file }, 'bob: See'],
	['c', { u: alice, msg: link, ...quote('Water the plants') }, 'You: Water the plants'],
	['c', { u: bob, msg: `${link}${link}Done`, ...quote('Water the plants') }, 'bob: Done'],
	['d', { u: bob, msg: link, ...quote(link) }, 'bob sent an attachment'],
	['c', { u: alice, msg: 'x8Fk', ...sealed }, 'You: Encrypted message'],
	['d', { u: bob, msg: 'x8Fk', ...sealed, ...file }, 'Encrypted message'],
	['c', { u: bob, msg: 'Hi', ...sealed, e2e: 'done' }, 'bob: Hi'],
	['c', { u: alice, blocks: [{ type: 'section', text: 'Which part?' }] }, 'You: Which part?'],
	['c', { u: alice, t: 'videoconf' }, 'Call started'],
	['c', { u: bob, t: 'jitsi_call_started' }, 'Call started by bob']
])('in a room of type "%s" %j reads "%s"', (type, fields, text) => {
	expect(formatLastMessage({ lastMessage: fields, type, showLastMessage: true, username: 'alice' })).toBe(text);
	// The switch is looked at before anything else, so even a missing message gives an empty text
	// here and not 'No message'.
	expect(formatLastMessage({ lastMessage: fields, type, showLastMessage: false, username: 'alice' })).toBe('');
});

test('people are called by their real names where they have one', () => {
	// No username is passed, so neither sender counts as the reader and no text begins with 'You'.
	const tell = (u: { _id: string; username: string; name?: string }, t?: string) =>
		formatLastMessage({
			lastMessage: { msg: 'Hi', u, t },
			type: 'c',
			showLastMessage: true,
			useRealName: true
		});
	// The call line keeps the username although real names are asked for.
	expect([tell(bob), tell(alice), tell(bob, 'jitsi_call_started')]).toEqual([
		'Bob Lindqvist: Hi',
		'alice: Hi',
		'Call started by bob'
	]);
});
