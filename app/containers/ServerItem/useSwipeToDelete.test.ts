/*
 * Checks the distances at which the outcome changes: a closed row is deleted from 200 on, an open
 * one only beyond it.
 */
import { releaseRow } from './useSwipeToDelete';

test.each([
	['closed', -15, 'close'],
	['closed', 11, 'open'],
	['closed', 199, 'open'],
	['closed', 200, 'delete'],
	['open', 39, 'close'],
	['open', 40, 'open'],
	['open', 200, 'open'],
	['open', 201, 'delete']
])('a row that was %s and is let go at %d: %s', (state, distance, outcome) => {
	expect(releaseRow(state === 'open', distance)).toBe(outcome);
});
