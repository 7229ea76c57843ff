/*
 * Checks the way from typed text to completed text: what `findTrigger` sees at the cursor, what
 * `findCommandCall` takes for a command, and what `complete` puts in. These are pure functions, so
 * that each case is just a text with a cursor.
 */
import { type AutocompleteEntry, complete, findCommandCall, findTrigger } from './autocomplete';
import { cursorAt } from './entry';

const typed = (text: string, cursor = text.length) => ({ text, selection: cursorAt(cursor) });

// In "/giphy ca" the word at the cursor is "ca", and the first character is cut off as if it were
// a sign, which leaves "a". The type is still "/" because the whole text begins with a slash. A
// blank before the cursor makes the word empty, so nothing is asked for.
test.each([
	['hello @jo', '@', 'jo'],
	['hello @jo ', null, ''],
	['#gen', '#', 'gen'],
	[':sm', ':', 'sm'],
	['!gr', null, ''],
	['/gi', '/', 'gi'],
	['/giphy ca', '/', 'a'],
	['plain', null, ''],
	['', null, '']
])('%j asks for %j', (text, type, request) => {
	const trigger = findTrigger(typed(text), { takesCommands: true, takesCannedResponses: false });
	expect([trigger.type, trigger.text]).toEqual([type, request]);
});

test('other rooms ask for other things, and the cursor decides', () => {
	expect(findTrigger(typed('Hi !gr'), { takesCommands: true, takesCannedResponses: true }).type).toBe('!');
	expect(findTrigger(typed('/gi'), { takesCommands: false, takesCannedResponses: false }).type).toBeNull();
	expect(findTrigger(typed('@jo later', 3), { takesCommands: true, takesCannedResponses: false }).text).toBe('jo');
});

test('a command has parameters on its own line', () => {
	expect(findCommandCall('/giphy cats\nand dogs')).toEqual({ name: 'giphy', params: 'cats' });
	expect(['/giphy', '/giphy ', 'see /giphy cats'].map(findCommandCall)).toEqual([undefined, undefined, undefined]);
});

test.each<[string, Omit<AutocompleteEntry, 'id'> & { id?: string }, string]>([
	['hello  @jo', { type: '@', title: 'John', subtitle: 'john' }, 'hello  @john '],
	['@a', { type: '@', id: 'all', title: 'all', subtitle: 'Notify all in this room' }, '@all '],
	['@jo', { type: '@', title: 'John', subtitle: '' }, '@John '],
	['#ge', { type: '#', title: 'General', subtitle: 'general' }, '#general '],
	[':sm', { type: ':', emoji: 'smile' }, ':smile: '],
	[':pa', { type: ':', emoji: { name: 'parrot', extension: 'png' } }, ':parrot: '],
	['/gi', { type: '/', title: 'giphy' }, '/giphy '],
	['Hi !gr', { type: '!', title: 'gr', subtitle: 'Good morning' }, 'Hi Good morning ']
])('%j becomes the pick', (text, picked, completed) => {
	// The text behind the cursor has to survive. For "Hi !gr" the sign stands at 3, so "Hi " is
	// kept, the canned response and a blank follow, and the cursor lands at 16. The default id
	// comes before the spread, so that the row with "all" can replace it.
	expect(complete(typed(`${text}rest`, text.length), { id: 'id', ...picked })).toEqual({
		text: `${completed}rest`,
		selection: cursorAt(completed.length)
	});
});
