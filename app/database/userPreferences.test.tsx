/*
 * Runs the getters and the React hook against the key-value store that both of them use. Values
 * mostly go in through the store itself, so that the readers meet them in their raw form. The
 * hook's tests then write through one reader and look at what another one gets. The tests share a
 * key, so the store is emptied before each.
 */
import { act, renderHook } from '@testing-library/react';
import * as v from 'valibot';
import UserPreferences, { initializeStorage } from './userPreferences';
import { useUserPreferences } from './useUserPreferences';

beforeEach(() => initializeStorage.clearAll());

// Only null and undefined count as absent in the end, so a stored false or 0 has to come back as
// itself. The text "1" parses to a number: getMap gives 1, but getBool gives null.
test.each([
	['nothing', undefined, { getString: null, getBool: null, getMap: null, getNumber: null }],
	['the empty text', '', { getString: null, getBool: null, getMap: null, getNumber: null }],
	['the text "true"', 'true', { getString: 'true', getBool: true, getMap: true, getNumber: null }],
	['the text "1"', '1', { getString: '1', getBool: null, getMap: 1, getNumber: null }],
	['a text that is no JSON', '{x', { getString: '{x', getBool: null, getMap: null, getNumber: null }],
	['a list', '["a"]', { getString: '["a"]', getBool: null, getMap: ['a'], getNumber: null }],
	['a boolean', false, { getString: null, getBool: false, getMap: null, getNumber: null }],
	['a number', 0, { getString: null, getBool: null, getMap: null, getNumber: 0 }]
])('a key that holds %s', (_title, value, expected) => {
	if (value !== undefined) initializeStorage.set('key', value);
	const { getString, getBool, getMap, getNumber } = UserPreferences;
	expect({
		getString: getString('key'),
		getBool: getBool('key'),
		getMap: getMap('key', v.unknown()),
		getNumber: getNumber('key')
	}).toEqual(expected);
});

test('a store that fails counts as empty to readers, but not to writers', () => {
	const failing = () => {
		throw new Error('full');
	};
	// The getters look the method up on the store at each call, so replacing it there reaches
	// them.
	jest.spyOn(initializeStorage, 'getString').mockImplementation(failing);
	jest.spyOn(initializeStorage, 'set').mockImplementation(failing);
	expect([
		UserPreferences.getString('key'),
		UserPreferences.getBool('key'),
		UserPreferences.getMap('key', v.unknown())
	]).toEqual([null, null, null]);
	expect(() => UserPreferences.setMap('key', {})).toThrow('full');
	jest.restoreAllMocks();
});

describe('useUserPreferences', () => {
	// Text that doesn't parse gives way to the default. With a text as the default nothing is
	// parsed, and '{"a":1}' stays as it is.
	test.each([
		['true', 'false', true, false],
		['true', 'no JSON', true, true],
		['true', undefined, true, true],
		['a text', '{"a":1}', 'TOAST', '{"a":1}'],
		['none', '[1]', undefined, '[1]'],
		['none', undefined, undefined, undefined]
	])('with the default %s and the stored text %s', (_title, text, defaultValue, expected) => {
		if (text !== undefined) initializeStorage.set('key', text);
		const { result } = renderHook(() => useUserPreferences<unknown>('key', defaultValue));
		expect(result.current[0]).toBe(expected);
	});

	test('writes for everybody who reads the key, and gives the same objects until something changes', () => {
		// With null as the default an object passes the hook's type check, since typeof gives
		// 'object' for both.
		const first = renderHook(() => useUserPreferences<{ a: number } | null>('key', null));
		const second = renderHook(() => useUserPreferences<{ a: number } | null>('key', null));

		act(() => first.result.current[1]({ a: 1 }));
		expect(initializeStorage.getString('key')).toBe('{"a":1}');
		expect(second.result.current[0]).toEqual({ a: 1 });

		const pair = second.result.current;
		// Neither a new render nor a write to another key may make a new pair, or whatever depends
		// on its identity would run again.
		second.rerender();
		act(() => UserPreferences.setString('another', 'x'));
		expect(second.result.current).toBe(pair);

		act(() => first.result.current[1](undefined));
		expect([initializeStorage.contains('key'), second.result.current[0]]).toEqual([false, null]);
	});

	test('a switch set on a screen is a boolean to the services', () => {
		const { result } = renderHook(() => useUserPreferences('key', true));
		// The hook stores the text "false", which getBool parses.
		act(() => result.current[1](false));
		expect([initializeStorage.getString('key'), UserPreferences.getBool('key')]).toEqual(['false', false]);
	});
});
