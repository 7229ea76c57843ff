import { createStore } from 'redux';
import { initStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { settingsToSave, typedOver, valuesOf } from './roomValues';

// For 'aabc' the first "a" matches from the front, then "bc" from the back, which leaves the
// second "a".
test.each([
	['abcr', 'r'],
	['rabc', 'r'],
	['abbc', 'b'],
	['aabc', 'a'],
	['ab', ''],
	['', ''],
	['rose', 'rose']
])('of "%s" in place of "abc" the user has typed "%s"', (text, typed) => {
	expect(typedOver('abc', text)).toBe(typed);
});

beforeAll(() => initStore(createStore(rootReducer)));

const PUBLIC = { t: true };
const PRIVATE = { t: false };

// Each row holds the room when the form was filled, the user's changes in order, the room at
// saving, and what is sent.
test.each([
	['looked at as a public one', { encrypted: true }, [PUBLIC, PRIVATE], { encrypted: true }, {}],
	['made public', { encrypted: true }, [PUBLIC], { encrypted: true }, { roomType: 'c', encrypted: false }],
	['made public while somebody encrypts it', {}, [PUBLIC], { encrypted: true }, { roomType: 'c', encrypted: false }],
	['encrypted by somebody else', {}, [{ topic: 'Bulbs' }], { encrypted: true }, { roomTopic: 'Bulbs' }],
	['encrypted, then meant to be public', {}, [{ encrypted: true }, PUBLIC], {}, { roomType: 'c' }],
	['encrypted', {}, [{ encrypted: true }], {}, { encrypted: true }]
])('of a private room that is %s only that is saved', (_what, before, changes, present, saved) => {
	// The changes go onto a copy, later ones over earlier ones, so that `filled` stays as the
	// state to compare with.
	const filled = valuesOf({ rid: 'r', t: 'p', ...before });
	expect(settingsToSave(filled, Object.assign({}, filled, ...changes), present)).toEqual(saved);
});
