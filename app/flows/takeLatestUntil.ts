import type { Action } from 'redux';
import type { SagaIterator } from 'redux-saga';
import { type ForkEffect, takeLatest } from 'redux-saga/effects';

/** Like `takeLatest`, but the actions of `ends` cancel the running handler too, and start none. */
export function takeLatestUntil<Taken extends Action<string>>(
	type: Taken['type'],
	ends: readonly string[],
	handler: (action: Taken) => SagaIterator
): ForkEffect {
	return takeLatest([type, ...ends], function* (action: Action<string>) {
		if (action.type === type) yield* handler(action as Taken);
	});
}
