/*
 * Checks how taps on the call button turn into calls, with both calling hooks replaced so that
 * each case sets its own permissions. Fake timers stand in for the wait that tells one tap from
 * two, so the steps of time between taps are part of what is tested.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { useNewMediaCall } from '@/containers/calls/useNewMediaCall';
import { useVideoConf } from '@/containers/calls/useVideoConf';
import { HeaderCallButton } from './HeaderCallButton';

jest.mock('@/containers/calls/useNewMediaCall', () => ({ useNewMediaCall: jest.fn() }));
jest.mock('@/containers/calls/useVideoConf', () => ({ useVideoConf: jest.fn() }));

const voice = { openNewMediaCall: jest.fn(), startCallImmediate: jest.fn() };
const showInitCallActionSheet = jest.fn();
/**
 * Conferences may be allowed along with voice calls, which lets the first test show that voice
 * goes first.
 */
const show = (hasMediaCallPermission: boolean, callEnabled: boolean, isInActiveCall = false) => {
	jest.mocked(useNewMediaCall).mockReturnValue({ hasMediaCallPermission, isInActiveCall, ...voice });
	jest.mocked(useVideoConf).mockReturnValue({ callEnabled, disabledTooltip: false, showInitCallActionSheet });
	return render(<HeaderCallButton rid='room' disabled={false} accessibilityLabel='Call Ann' />);
};
const tap = () => fireEvent.click(screen.getByRole('button', { name: 'Call Ann' }));
/**
 * The order is the sheet that asks, then the immediate call: [1, 0] means one single tap has taken
 * effect.
 */
const calls = () => [voice.openNewMediaCall, voice.startCallImmediate].map(({ mock }) => mock.calls.length);

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('one tap asks whom to call, two taps call at once, and who leaves in between calls nobody', () => {
	const { unmount } = show(true, true);
	tap();
	expect(calls()).toEqual([0, 0]);
	jest.advanceTimersByTime(300);
	expect(calls()).toEqual([1, 0]);
	tap();
	// 200 ms is still within the wait, so the next tap counts as the second of a pair.
	jest.advanceTimersByTime(200);
	tap();
	jest.advanceTimersByTime(300);
	expect(calls()).toEqual([1, 1]);
	tap();
	// Leaving must clear the pending timer, or the counts would become [2, 1].
	unmount();
	jest.advanceTimersByTime(300);
	expect(calls()).toEqual([1, 1]);
	expect(showInitCallActionSheet).not.toHaveBeenCalled();
});

test('without voice calls a conference can be started', () => {
	show(false, true);
	tap();
	expect(showInitCallActionSheet).toHaveBeenCalledTimes(1);
});

test('there is no button where nobody can be called, and none to press during a call', () => {
	expect(show(false, false).container.innerHTML).toBe('');
	show(true, true, true);
	expect(screen.getByRole('button', { name: 'Call Ann' }).hasAttribute('disabled')).toBe(true);
});
