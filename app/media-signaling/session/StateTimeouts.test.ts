/*
 * Checks that a limit found to be long overdue gets one more second before it expires, and that it
 * can still be dropped in that time.
 */
import { StateTimeouts } from './StateTimeouts';

const pause = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds));

test('after a standstill of the device, a limit waits a moment for what has come in meanwhile', async () => {
	const expired: string[] = [];
	const timeouts = new StateTimeouts(state => expired.push(state));
	for (const state of ['waiting-for-answer', 'activating'] as const) timeouts.add(state, 20);
	const awake = Date.now();
	// Set after `add`, which has already fixed the due times: the 20 ms timers then find
	// themselves about 11,980 ms late.
	const clock = jest.spyOn(Date, 'now').mockReturnValue(awake + 12_000);
	await pause(200);
	expect(expired).toEqual([]);
	timeouts.keepOnly('activating');
	await pause(1200);
	expect(expired).toEqual(['activating']);
	clock.mockRestore();
});
