/*
 * Counts the calls of one callback without a signal, with one that aborts later and with one that
 * already has.
 */
import { onAbort } from './onAbort';

test('runs once, at the abort or at once after it', () => {
	const callback = jest.fn();
	const controller = new AbortController();
	onAbort(undefined, callback);
	onAbort(controller.signal, callback);
	expect(callback).not.toHaveBeenCalled();
	controller.abort();
	expect(callback).toHaveBeenCalledTimes(1);
	onAbort(controller.signal, callback);
	expect(callback).toHaveBeenCalledTimes(2);
});
