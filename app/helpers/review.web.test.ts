/*
 * Plays good moments against a fake clock and looks at the page for the question that follows.
 * What was answered earlier lies in storage under 'reviewKey', so a test seeds or clears that
 * record first and reads it back after a click.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { getItem, removeItem, setItem } from '@/platform/storage/plainKeyValue';
import { setTestDouble } from '@/platform/testDoubles';
import { onReviewPress, PLAY_MARKET_LINK, ReviewApp } from './review';

const DAY = 86_400_000;
const now = 1_800_000_000_000;
const record = async () => JSON.parse((await getItem('reviewKey')) ?? 'null');
const asks = () => screen.queryAllByText('Are you enjoying this app?').length;

beforeEach(() => {
	// Microtasks stay real so that awaited storage calls can go on while the clock stands still.
	jest.useFakeTimers({ now, doNotFake: ['queueMicrotask', 'nextTick'] });
	setTestDouble('appStore', {});
	return removeItem('reviewKey');
});
afterEach(() => jest.useRealTimers());

/**
 * A new ReviewApp starts counting at zero. The 2000 ms match the pause before the question, and
 * the async advance lets the stored record be read first, since the timer is set after that.
 */
async function haveGoodMoments(count: number): Promise<void> {
	const review = new ReviewApp();
	for (let event = 0; event < count; event++) review.pushPositiveEvent();
	await jest.advanceTimersByTimeAsync(2000);
}

// Days are rounded before they are compared with 7: 6.5 becomes 7 and asks, 6.4 becomes 6 and
// doesn't. The 'x' is valid JSON but no record, so it silences the question.
test.each([
	['nothing, with four good moments', null, 4, 0],
	['once, with five and more', null, 12, 1],
	['a week after it was put off, to the nearest day', { lastReview: now - 6.5 * DAY }, 5, 1],
	['nothing before', { lastReview: now - 6.4 * DAY }, 5, 0],
	['nothing after an answer', { doneReview: true }, 5, 0],
	['nothing when the last answer is unreadable', 'x', 5, 0]
])('asks %s', async (_, stored, events, count) => {
	if (stored) await setItem('reviewKey', JSON.stringify(stored));
	await haveGoodMoments(events);
	expect(asks()).toBe(count);
	if (count) fireEvent.click(screen.getByText('Maybe later'));
});

test('asks nobody who has the app from no store', async () => {
	setTestDouble('appStore', undefined);
	await haveGoodMoments(5);
	expect(asks()).toBe(0);
});

test('keeps each answer, and leads to a page that opens here', async () => {
	const open = jest.spyOn(window, 'open').mockReturnValue(null);
	const answer = async (text: string) => {
		// A kept "No" would stop the next question, so each answer starts without a record.
		await removeItem('reviewKey');
		await haveGoodMoments(5);
		fireEvent.click(screen.getByText(text));
		// The click doesn't wait for the record to be written; this lets the write finish before
		// it is read.
		await jest.advanceTimersByTimeAsync(0);
		return record();
	};
	expect(await answer('Maybe later')).toEqual({ lastReview: now + 2000 });
	expect(await answer('No')).toEqual({ doneReview: true });
	expect(open).not.toHaveBeenCalled();
	expect(await answer('Sure!')).toEqual({ doneReview: true });
	expect(open.mock.calls).toEqual([[PLAY_MARKET_LINK, '_blank', expect.any(String)]]);

	open.mockImplementation(() => {
		throw new Error('Blocked');
	});
	await onReviewPress();
	await waitFor(() => screen.getByText('Unable to open Play Store'));
});
