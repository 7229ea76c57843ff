/*
 * Puts right, wrong and missing values through `check` and compares both what comes back and what
 * is logged. `room` and `whole` serve the broad cases: a row replaces one field of `whole`, and
 * everything else must survive. The mocked log is shared by the tests, so it is emptied before
 * each one to let its calls be compared exactly.
 */
import * as v from 'valibot';
import { check, checkOrThrow, texts, time } from './schema';

jest.mock('./log', () => ({ __esModule: true, default: jest.fn() }));
const log = jest.requireMock<{ default: jest.Mock }>('./log').default;

const person = v.looseObject({ _id: v.string(), name: v.optional(v.string()) });
const room = v.looseObject({
	_id: v.string(),
	topic: v.nullish(v.string()),
	count: v.optional(v.number()),
	owner: v.optional(person),
	members: v.optional(v.array(person)),
	changed: v.optional(time),
	kind: v.optional(v.picklist(['c', 'p'])),
	rights: v.optional(v.record(v.string(), texts))
});

const whole = {
	_id: 'a',
	topic: null,
	count: 1,
	owner: { _id: 'o', more: [1] },
	members: [{ _id: 'm', name: 'M' }],
	changed: '2026-01-01T00:00:00.000Z',
	kind: 'c',
	rights: { edit: ['admin'] },
	unknown: { to: 'us' }
};

beforeEach(() => log.mockClear());

test('what is right comes back as it is', () => {
	expect(check(room, whole, 'test')).toBe(whole);
	expect(log).not.toHaveBeenCalled();
});

// Faults are gathered from the inside out, so the owner without an `_id` logs "_id, owner". They
// form a set: the two wrong members, null and 5, give a single "an item".
test.each([
	['a wrong optional field', { count: '1' }, { count: undefined }, 'count'],
	['a wrong time', { changed: 'yesterday' }, { changed: undefined }, 'changed'],
	['a wrong choice', { kind: 'x' }, { kind: undefined }, 'kind'],
	['a record without its essentials', { owner: { name: 'O' } }, { owner: undefined }, '_id, owner'],
	['a wrong field further in', { owner: { _id: 'o', name: {} } }, { owner: { _id: 'o' } }, 'name'],
	['a wrong item', { members: [null, { _id: 'm' }, 5] }, { members: [{ _id: 'm' }] }, 'an item'],
	['a wrong entry', { rights: { edit: 'admin', see: ['user'] } }, { rights: { see: ['user'] } }, 'an entry']
])('%s is left out and logged by its name', (_what, sent, left, names) => {
	const { ...expected } = { ...whole, ...left };
	// `toEqual` takes a key that holds undefined for a missing one, so `count: undefined` stands
	// for a removed `count`.
	expect(check(room, { ...whole, ...sent }, 'rooms')).toEqual(expected);
	expect(log.mock.calls).toEqual([[new Error(`rooms: left out ${names}`)]]);
});

test('null is kept where it means something, and else counts as missing', () => {
	const checked = check(room, { _id: 'a', topic: null, count: null }, 'rooms');
	// Entries are compared because `toEqual` would not tell a removed `count` from one left as
	// undefined.
	expect(Object.entries(checked ?? {})).toEqual([
		['_id', 'a'],
		['topic', null]
	]);
	expect(log).not.toHaveBeenCalled();
});

test.each([null, undefined, 5, 'text', [], {}, { _id: 5 }])('%j is refused as a whole', value => {
	expect(check(room, value, 'rooms')).toBeUndefined();
	expect(() => checkOrThrow(room, value, 'rooms')).toThrow('rooms');
});

test('a field that limits the others may be missing, but not wrong', () => {
	const deletion = v.looseObject({ rid: v.string(), users: v.exactOptional(texts) });
	expect(check(deletion, { rid: 'a' }, 'deletion')).toEqual({ rid: 'a' });
	// `exact_optional` is not among the kinds that `mayBeMissing` accepts, so the fault refuses
	// the whole record.
	expect(check(deletion, { rid: 'a', users: 'bob' }, 'deletion')).toBeUndefined();
});

test('a closed record takes only what it names', () => {
	// Parsing makes `__proto__` an own key, which an object literal would take as the prototype;
	// copied by assignment, it would lend the result a `name`.
	const sent = JSON.parse('{ "_id": "a", "services": {}, "__proto__": { "name": "x" } }');
	const checked = check(v.object({ _id: v.string(), name: v.optional(v.string()) }), sent, 'user');
	expect(checked).toEqual({ _id: 'a' });
	expect(checked?.name).toBeUndefined();
});

test('the arguments of an event are checked by their places', () => {
	const event = v.looseTuple([v.string(), v.optional(person)]);
	expect(check(event, ['changed', { _id: 'p' }, 'more'], 'event')).toEqual(['changed', { _id: 'p' }, 'more']);
	expect(check(event, ['changed', 5], 'event')).toEqual(['changed', undefined]);
	expect(check(event, [{}, { _id: 'p' }], 'event')).toBeUndefined();
});

test('what stands within itself without an end exhausts nobody', () => {
	interface Quote {
		readonly text: string;
		readonly quotes?: readonly Quote[];
	}
	const quote: v.GenericSchema<unknown, Quote> = v.looseObject({
		text: v.string(),
		quotes: v.optional(v.lazy(() => v.array(quote)))
	});
	const nested = (depth: number): Quote => {
		let outermost: Quote = { text: 'innermost' };
		// Built by a loop from the inside, so that 20,000 levels don't exhaust the stack here
		// already.
		for (let level = 0; level < depth; level++) outermost = { text: 'quoting', quotes: [outermost] };
		return outermost;
	};
	const few = nested(20);
	expect(check(quote, few, 'quotes')).toBe(few);
	for (const depth of [2500, 20_000]) {
		// Nesting stops at 50 lists, so 51 short texts remain, about 1,500 characters, whatever
		// the depth.
		expect(JSON.stringify(check(quote, nested(depth), 'quotes')).length).toBeLessThan(5000);
	}
});
