/*
 * Checks that `portionsOf` leaves a usual text alone and cuts a long one without losing or
 * splitting characters.
 */
import { plainText, type Root } from './nodes';
import { portionsOf } from './portions';

const treeOf = (text: string): Root => [{ type: 'PARAGRAPH', value: [plainText(text)] }];
const textsIn = (trees: readonly Root[]): string[] =>
	[...JSON.stringify(trees).matchAll(/"PLAIN_TEXT","value":"([^"]*)"/g)].map(([, text = '']) => text);

test('a text of usual length stays whole', () => {
	// 3600 characters and 10 each for the paragraph and its text node make 3620, still under the
	// 4000 drawn at once.
	const tree = treeOf('Hello '.repeat(600));
	expect(portionsOf(tree)).toEqual([tree]);
});

test.each(['A', 'word ', '👩‍👩‍👧 ', 'e\u0301'])(
	'20,000 times %j comes in portions that cut no character',
	character => {
		const text = character.repeat(20_000);
		const texts = textsIn(portionsOf(treeOf(text)));
		expect(texts.join('')).toBe(text);
		expect(texts.length).toBeGreaterThan(5);
		expect(texts.filter(piece => /^[\u200D\p{M}]|\u200D$/u.test(piece))).toEqual([]);
	}
);
