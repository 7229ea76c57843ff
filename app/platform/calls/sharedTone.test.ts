/*
 * Checks that overlapping callers share one tone, and that a later caller starts it anew.
 */
import { sharedTone } from './sharedTone';

test('rings once for two who call, until both are over', () => {
	const heard: string[] = [];
	const start = sharedTone(() => {
		heard.push('on');
		return () => heard.push('off');
	});
	const [stopFirst, stopSecond] = [start(), start()];
	stopFirst();
	// Counted again, this would take the count from 1 to 0 and silence the second caller.
	stopFirst();
	expect(heard).toEqual(['on']);
	stopSecond();
	start()();
	expect(heard).toEqual(['on', 'off', 'on', 'off']);
});
