/*
 * Drives the loading overlay with the events the app would send and checks when it appears and
 * what ends it: a press, an answer or its own time limit. The timing tests run on fake timers.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { coverWhenLate, sendLoadingEvent } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import { LOADING_BUTTON_TEST_ID, LOADING_TEST_ID, Loading } from '.';

// Mocked so that the notice of a wait that was given up can be counted.
jest.mock('@/lib/signals/toast');

const send = (visible: boolean, onCancel?: () => void) => act(() => sendLoadingEvent({ visible, onCancel }));
const isShown = () => screen.queryByTestId(LOADING_TEST_ID) !== null;
const press = () => fireEvent.click(screen.getByTestId(LOADING_BUTTON_TEST_ID));

test('only a wait with a way out ends by a press, and the way out is used once', () => {
	const first = jest.fn();
	const second = jest.fn();
	render(<Loading />);
	send(true);
	press();
	expect(isShown()).toBe(true);

	// The third request brings no callback, so the second one stays in force. It replaced the
	// first, which is why the calls are 0 and 1.
	send(true, first);
	send(true, second);
	send(true);
	press();
	expect(isShown()).toBe(false);
	expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);

	// Hiding the overlay drops the callback, so the next wait can't be ended by a press.
	send(true, first);
	send(false);
	expect(isShown()).toBe(false);
	send(true);
	press();
	expect(isShown()).toBe(true);
	expect(first).not.toHaveBeenCalled();
});

test('an answer that comes at once shows no cover, and a late one ends it', async () => {
	jest.useFakeTimers();
	render(<Loading />);
	const wait = async (time: number) => {
		const answer = coverWhenLate(new Promise<void>(resolve => setTimeout(resolve, time)));
		// Looks one millisecond before the answer: at 249 there is no cover yet, at 1999 there is.
		await act(() => jest.advanceTimersByTimeAsync(time - 1));
		const wasShown = isShown();
		await act(() => jest.advanceTimersByTimeAsync(1));
		await answer;
		return wasShown;
	};
	expect(await wait(250)).toBe(false);
	expect(await wait(2000)).toBe(true);
	expect(isShown()).toBe(false);
	jest.useRealTimers();
});

test('a wait without a way out ends by itself, and only its own time counts', () => {
	jest.useFakeTimers();
	render(<Loading />);
	const pass = (time: number) => act(() => jest.advanceTimersByTime(time));
	send(true);
	pass(9000);
	// Hiding clears the first timer. The second wait therefore ends 10 seconds after its own
	// start, not one second in.
	send(false);
	send(true);
	pass(9000);
	expect(isShown()).toBe(true);
	pass(1000);
	expect(isShown()).toBe(false);
	expect(showToast).toHaveBeenCalledTimes(1);

	// A wait that can be cancelled gets no timer, so it is still there after a minute.
	send(true, () => {});
	pass(60_000);
	expect(isShown()).toBe(true);
	jest.useRealTimers();
});
