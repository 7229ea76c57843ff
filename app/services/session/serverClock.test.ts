/*
 * Sets the workspace's clock an hour off, or leaves it unknown, and checks both dates; each row's
 * name doubles as the server key, so no measured offset carries over.
 */
import { getServerTimeSync } from '@/server/timeSync';
import { getServerAdjustedDate, timeOfWriting } from './serverClock';

// The test's workspace has the clock of this device.
jest.mock('@/server/timeSync');

const HOUR = 3_600_000;

it.each([
	['behind', HOUR, HOUR],
	['ahead', -HOUR, 0],
	['of unknown error', null, 0]
])('dates by the workspace what is written on a device whose clock is %s', async (server, offset, shift) => {
	jest.mocked(getServerTimeSync).mockImplementation(async () => offset && Date.now() + offset);
	const adjusted = await getServerAdjustedDate(server);
	// Adding 0 turns -0 into 0, which toBe tells apart.
	const shiftOf = (date: Date) => Math.round((Number(date) - Date.now()) / HOUR) * HOUR + 0;
	expect(adjusted && shiftOf(adjusted)).toBe(offset);
	expect(shiftOf(timeOfWriting(server))).toBe(shift);
});
