/*
 * Drives both forms of the debounce on a fake clock, so that each wait ends exactly when a test
 * moves the time on. The plain function is tried at either edge of a burst, the hook across a new
 * render and an unmount.
 */
import { renderHook } from '@testing-library/react';
import { debounce, useDebounce } from './debounce';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('runs once after the last call, with its arguments, unless stopped', () => {
	const run = jest.fn();
	const debounced = debounce(run, 300);
	// Calls at 0, 200 and 400 ms each restart the wait, which now ends at 700; the loop leaves the
	// clock at 600.
	for (const text of ['a', 'ab', 'abc']) {
		debounced(text);
		jest.advanceTimersByTime(200);
	}
	expect(run).not.toHaveBeenCalled();
	jest.advanceTimersByTime(100);
	expect(run.mock.calls).toEqual([['abc']]);

	debounced('abcd');
	debounced.stop();
	jest.runAllTimers();
	expect(run).toHaveBeenCalledTimes(1);
});

test('with the immediate flag the first call acts and the rest of the window is dropped', () => {
	const run = jest.fn();
	const debounced = debounce(run, 1000, true);
	debounced('first');
	jest.advanceTimersByTime(900);
	// This tap at 900 ms doesn't extend the window, so it closes at 1000 and the next call acts at
	// once.
	debounced('second tap');
	jest.advanceTimersByTime(100);
	debounced('later');
	jest.runAllTimers();
	expect(run.mock.calls).toEqual([['first'], ['later']]);
});

test('a component runs the function of its latest render, and none once it is gone', () => {
	const calls: string[] = [];
	const { result, rerender, unmount } = renderHook(
		({ text }) => ({
			search: useDebounce(() => calls.push(`search ${text}`), 500),
			press: useDebounce(() => calls.push(`press ${text}`), 300, { leading: true, trailing: false })
		}),
		{ initialProps: { text: 'a' } }
	);
	const { search, press } = result.current;
	search();
	press();
	press();
	rerender({ text: 'b' });
	expect(result.current.search).toBe(search);
	jest.runAllTimers();
	expect(calls).toEqual(['press a', 'search b']);

	search();
	unmount();
	jest.runAllTimers();
	expect(calls).toHaveLength(2);
});
