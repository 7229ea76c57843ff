/** How flows follow actions. A handler that fails is logged, and the next action is handled like any other. */
import type { Action } from 'redux';
import type { SagaIterator } from 'redux-saga';
import { type ForkEffect, takeLatest as takeUnguarded } from 'redux-saga/effects';
import log from '@/lib/log';

/** The handler of an action, each time cancelled by the next such action. */
export function takeLatest<Taken extends Action<string>, Given extends unknown[]>(
	types: Taken['type'] | readonly string[],
	handler: (...args: [...Given, Taken]) => SagaIterator,
	...given: Given
): ForkEffect {
	return takeUnguarded(types as string | string[], (action: Taken) => guarded(handler)(...given, action));
}

/** The actions of `ends` cancel the running handler too, and start none. */
export function takeLatestUntil<Taken extends Action<string>>(
	type: Taken['type'],
	ends: readonly string[],
	handler: (action: Taken) => SagaIterator
): ForkEffect {
	return takeLatest([type, ...ends], function* (action: Action<string>) {
		if (action.type === type) yield* handler(action as Taken);
	});
}

export const guarded = <Args extends unknown[]>(handler: (...args: Args) => SagaIterator) =>
	function* (...args: Args): SagaIterator {
		try {
			yield* handler(...args);
		} catch (error) {
			log(error);
		}
	};
