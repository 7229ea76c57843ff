import { type CallEffect, call } from 'redux-saga/effects';

/** Waits for a service, with the types that it has: `const user = yield* run(getStoredUser, server)`. */
export function* run<Args extends unknown[], Result>(
	work: (...args: Args) => Result,
	...args: Args
): Generator<CallEffect, Awaited<Result>, unknown> {
	const result = yield call(work as (...given: unknown[]) => unknown, ...args);
	return result as Awaited<Result>;
}
