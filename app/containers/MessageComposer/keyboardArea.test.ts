/*
 * Plays sequences of keyboard, picker and search changes through `changeKeyboardArea` and compares
 * the height after each one. The state is handed from step to step, so the order within a row
 * matters.
 */
import { CLOSED, changeKeyboardArea, type KeyboardAreaChange, keyboardAreaHeight } from './keyboardArea';

const INSET = 34;
const up = (keyboard: number) => ({ keyboard });
const picker = (isOpen: boolean) => ({ picker: isOpen });
const search = (isOpen: boolean) => ({ search: isOpen });

// Each change has one height at the same position. A picker that opens over a keyboard of 300
// keeps 300, also after it closes, until the keyboard reports 310; the area doesn't drop to the
// inset in between. A keyboard of 55 is too low to lend its height, so the picker gets 250, while
// one of 70 does lend it.
test.each<[string, KeyboardAreaChange[], number[]]>([
	['follows the soft keyboard', [up(300), up(180), up(0)], [300, 180, INSET]],
	[
		'lets the picker take its place, and gives it back',
		[up(300), picker(true), up(0), picker(false), up(310)],
		[300, 300, 300, 300, 310]
	],
	['has a height of its own for a picker without one', [picker(true), picker(false)], [250, INSET]],
	['takes a bar of shortcuts for none', [up(55), picker(true), picker(false)], [55, 250, 55]],
	['takes the lowest soft keyboard for one', [up(70), picker(true)], [70, 70]],
	['is not misled by a keyboard of the fixed height', [up(250), picker(true), up(0)], [250, 250, 250]],
	['makes room for the keyboard of the search', [picker(true), search(true), up(300), up(0)], [250, INSET, 300, 300]],
	[
		'has room for the picker after the search',
		[picker(true), search(true), up(300), up(0), search(false)],
		[250, INSET, 300, 300, 250]
	],
	['closes all at once', [up(300), picker(true), search(true), up(0), 'reset'], [300, 300, 300, 300, INSET]]
])('the area %s', (_, changes, heights) => {
	let area = CLOSED;
	const shown = changes.map(change => {
		area = changeKeyboardArea(area, change);
		return keyboardAreaHeight(area, { inset: INSET, height: 844 });
	});
	expect(shown).toEqual(heights);
});

// The picker's usual 250 would be more than half of 390.
test('on a phone on its side the picker leaves room for what stands above it', () => {
	const area = changeKeyboardArea(CLOSED, picker(true));
	expect(keyboardAreaHeight(area, { inset: 0, height: 390 })).toBeLessThan(390 / 2);
});
