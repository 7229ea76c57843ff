/*
 * Checks what releaseRow decides for a row that is let go, in both layout directions.
 * Right-to-left mirrors the signs: a drag of 200 from the row's place means 'read' in one
 * direction and 'hide' in the other.
 */
import { releaseRow } from './swipe';

// Offsets count to the right: before the drag, how far it went, and where the row then stays or what it does.
test.each([
	['from its place', 'ltr', 0, 0, 0],
	['from its place', 'ltr', 0, 199, 80],
	['from its place', 'ltr', 0, 200, 'read'],
	['from its place', 'ltr', 0, -11, -160],
	['from its place', 'ltr', 0, -200, 'hide'],
	['with the read button shown', 'ltr', 80, -40, 80],
	['with the read button shown', 'ltr', 80, -41, 0],
	['with the read button shown', 'ltr', 80, 120, 80],
	['with the read button shown', 'ltr', 80, 121, 'read'],
	['with both buttons shown', 'ltr', -160, 80, -160],
	['with both buttons shown', 'ltr', -160, 81, 0],
	['with both buttons shown', 'ltr', -160, -40, -160],
	['with both buttons shown', 'ltr', -160, -41, 'hide'],
	['from its place', 'rtl', 0, 11, 160],
	['from its place', 'rtl', 0, 200, 'hide'],
	['from its place', 'rtl', 0, -199, -80],
	['from its place', 'rtl', 0, -200, 'read'],
	['with the read button shown', 'rtl', -80, 1, 0],
	['with both buttons shown', 'rtl', 160, 41, 'hide']
])('a row %s, %s, offset %d dragged by %d: %s', (_, direction, rest, distance, outcome) => {
	// A word in the table stands for an action, after which the row rests at 0. An open row needs
	// a little more: from 80, a drag of 120 stays at 80 and 121 means 'read'.
	const expected = typeof outcome === 'number' ? { rest: outcome } : { rest: 0, action: outcome };
	expect(releaseRow(rest, distance, direction === 'rtl')).toEqual(expected);
});
