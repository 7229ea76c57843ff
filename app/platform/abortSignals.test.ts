/**
 * Pins down what callers may expect of an aborted signal, whichever implementation is in place:
 * its reason, and that `throwIfAborted` throws it.
 */
const reason = new Error('Too late');

/**
 * Aborts once per reason; the first has to stay. An explicit `undefined` counts as no reason
 * given.
 */
function aborted(...reasons: unknown[]): AbortSignal {
	const controller = new AbortController();
	for (const one of reasons) controller.abort(one);
	return controller.signal;
}

it.each<[string, AbortSignal, unknown]>([
	['the given reason', aborted(reason), reason],
	['the first of several reasons', aborted(reason, 'later'), reason],
	['the reason of one that it follows', AbortSignal.any([new AbortController().signal, aborted(reason)]), reason],
	['the usual reason', aborted(undefined), expect.objectContaining({ name: 'AbortError' })]
])('an aborted signal has %s, and throws it', (_, signal, expected) => {
	expect(signal.reason).toEqual(expected);
	expect(() => signal.throwIfAborted()).toThrow(signal.reason);
	expect(() => new AbortController().signal.throwIfAborted()).not.toThrow();
});
