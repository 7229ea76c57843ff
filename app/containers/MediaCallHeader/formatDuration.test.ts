/*
 * Checks formatDuration on both sides of a full minute and hour, and with three-digit hours.
 */
import { formatDuration } from './formatDuration';

test.each([
	[0, '00:00'],
	[59, '00:59'],
	[60, '01:00'],
	[3599, '59:59'],
	[3600, '01:00:00'],
	[360_000, '100:00:00']
])('%i seconds read %s', (seconds, text) => {
	expect(formatDuration(seconds)).toBe(text);
});
