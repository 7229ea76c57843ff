/*
 * Compares the three ways of telling a date, for lists, threads and the screen reader, at four
 * distances from a fixed present.
 */
import { formatDate, formatDateAccessibility, formatDateThreads } from './dates';

// Months count from zero, so this is 12 March 2026, and the 8th, a Sunday, lies four days back.
beforeAll(() => jest.useFakeTimers({ now: new Date(2026, 2, 12, 15, 0) }));
afterAll(() => jest.useRealTimers());

test.each([
	['today', new Date(2026, 2, 12, 9, 5), '9:05 AM', '9:05 AM', 'Last updated at 9:05 AM'],
	['yesterday', new Date(2026, 2, 11, 9, 5), 'Yesterday', 'Yesterday 9:05 AM', 'Last updated Yesterday'],
	['within a week', new Date(2026, 2, 8, 9, 5), 'Sunday', 'Sunday 9:05 AM', 'Last updated on Sunday'],
	['earlier', new Date(2026, 1, 3, 9, 5), '02/03/2026', 'February 3, 2026', 'Last updated on February, 3rd 2026']
])('%s', (_, date, inLists, inThreads, readOut) => {
	expect([formatDate(date), formatDateThreads(date), formatDateAccessibility(date)]).toEqual([
		inLists,
		inThreads,
		readOut
	]);
});
