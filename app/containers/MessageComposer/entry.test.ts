/*
 * Tests the edits of an entry on drawn texts, in which brackets or a bar show the selection, so
 * that text and cursor are compared together.
 */
import { cursorAt, deleteBeforeCursor, type Entry, insertEmojiAtCursor, markSelection } from './entry';

/** Text with its selection: "a[bc]d", or "ab|cd" for a mere cursor. */
function entry(drawn: string): Entry {
	const text = drawn.replace(/[[\]|]/g, '');
	const start = drawn.search(/[[|]/);
	// The opening bracket is gone from the text, so the end moves back by one: in "a[bc]d" the
	// closing one stands at 4 and the end is 3.
	return { text, selection: drawn.includes('|') ? cursorAt(start) : { start, end: drawn.indexOf(']') - 1 } };
}

test.each([
	['say [hello] ', 'say *[hello]* '],
	['  say | now', '  say *|* now'],
	['a [b \n\n c d]e', 'a [*b* \n\n *c d*]e']
])('marks %j', (before, after) => {
	expect(markSelection(entry(before), '*')).toEqual(entry(after));
});

test.each([
	['|', '😀|'],
	['ab|cd', 'ab 😀 |cd'],
	['ab | cd', 'ab 😀| cd'],
	['ab\n|', 'ab\n 😀|']
])('inserts an emoji into %j', (before, after) => {
	expect(insertEmojiAtCursor(entry(before), '😀')).toEqual(entry(after));
});

// In "|ab" the cursor is at 0, which is taken for no cursor yet, so the last character goes.
test.each([
	['|', '|'],
	['|ab', 'a|'],
	['ab|😀', 'a|😀'],
	['it’s| on', 'it’| on'],
	['日本|', '日|'],
	['a𝒳|', 'a|'],
	['a👍🏽|', 'a|'],
	['a👩‍👩‍👧❤️|', 'a👩‍👩‍👧|'],
	['a👩‍👩‍👧|', 'a|'],
	['🇩🇪🇫🇷|', '🇩🇪|'],
	['cafe\u0301|', 'caf|'],
	['a\n|', 'a|']
])('takes back one character of %j', (before, after) => {
	expect(deleteBeforeCursor(entry(before))).toEqual(entry(after));
});
