/*
 * Checks the functions that turn story inputs into messages, without drawing anything. The tests
 * go from the defaults of buildMessage, through what buildItem derives, to the previous message
 * that resolvePreviousItem makes up.
 */
import { buildItem, buildMessage, resolvePreviousItem } from './storyMessage';

/**
 * Works for counted ids alone; one like "mine" would give NaN.
 */
const numberOf = ({ id }: { id: string }) => Number(id.replace('story-message-', ''));

test('a message has its usual fields, unless one is given, and a number of its own', () => {
	const usual = buildMessage();
	expect(usual).toMatchObject({ u: { username: 'petra.lindt' }, groupable: true });
	const given = buildMessage({ id: 'mine', u: undefined, groupable: undefined, dcount: null });
	// The undefined fields kept their usual values, and null came through.
	expect(given).toEqual({ ...usual, id: 'mine', dcount: null });
	// The step is 2 because the message called "mine" used up a number as well.
	expect(numberOf(buildMessage())).toBe(numberOf(usual) + 2);
});

// The first row guards the status 0, which must win over hasError although it is falsy.
test.each([
	[{ status: 0, hasError: true }, { status: 0 }],
	[{ hasError: true }, { status: 2 }],
	[{}, { status: undefined, editedBy: undefined }],
	[{ isEdited: true }, { editedBy: { _id: 'edited-by' } }],
	[
		{ isTranslated: true },
		{ msg: 'Untranslated message', u: { username: 'other.user' }, translations: [{ language: 'en', value: 'Message' }] }
	]
])('%j makes %j', (inputs, item) => {
	const built = buildItem(inputs);
	for (const [name, value] of Object.entries(item)) {
		// Objects are compared in part, so the translation needs no _id here. Undefined goes to
		// toBe, which accepts an absent key.
		if (value && typeof value === 'object') expect(built).toMatchObject({ [name]: value });
		else expect(built[name as 'msg']).toBe(value);
	}
});

test('the message before decides whether there is a header, and whether it is a reply in a thread', () => {
	const item = buildItem({ tmid: 'thread' });
	const grouped = { id: `${item.id}-prev`, tmid: 'thread', u: item.u };
	// False for the header wins over being a thread reply.
	expect(resolvePreviousItem(item, false, true)).toMatchObject(grouped);
	expect(resolvePreviousItem(item, true, true)).toMatchObject({ u: { username: 'other.user' } });
	// The previous message lies outside the thread, though the item is in it.
	expect(resolvePreviousItem(item, undefined, true)?.tmid).toBeUndefined();
	expect(resolvePreviousItem(item)).toBeUndefined();
});
