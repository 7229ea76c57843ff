/*
 * Checks what is handed to the screen reader, by collecting the texts of the mocked `announce`.
 * Fake timers stand in for the user's pauses, so the hook's delay is passed without waiting.
 */
import { renderHook } from '@testing-library/react';
import { announce } from '@/platform/accessibility';
import { announceSearchResultsForAccessibility } from './announceSearchResults';
import { useA11yErrorAnnouncement } from './useA11yErrorAnnouncement';

jest.mock('@/platform/accessibility');

const announced = () => jest.mocked(announce).mock.calls.map(([text]) => text);

beforeEach(() => {
	jest.resetAllMocks();
	jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test('search results are counted aloud', () => {
	for (const count of [0, 1, 5]) announceSearchResultsForAccessibility(count);
	expect(announced()).toEqual(['No results found', 'One result found.', '5 results found.']);
});

test('after a pause the errors of the changed fields are read out, once', () => {
	const errors = { email: { message: ' Invalid e-mail ' }, name: { message: 'Missing' } };
	const { rerender } = renderHook(useA11yErrorAnnouncement, {
		initialProps: { errors, inputValues: { email: '', name: '' } }
	});
	jest.advanceTimersByTime(1000);
	// Each change comes 900 ms after the last, short of the full second of quiet, so the wait
	// begins anew three times.
	for (const email of ['a', 'al', 'ali']) {
		rerender({ errors, inputValues: { email, name: '' } });
		jest.advanceTimersByTime(900);
	}
	expect(announced()).toEqual([]);
	// 900 and 100 make the second full. Only `email` has changed, so the error of `name` isn't
	// read.
	jest.advanceTimersByTime(100);
	expect(announced()).toEqual(['Invalid e-mail']);

	// A new object with the same values counts as no change.
	rerender({ errors, inputValues: { email: 'ali', name: '' } });
	jest.advanceTimersByTime(1000);
	expect(announced()).toHaveLength(1);
});
