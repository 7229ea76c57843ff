import { type SelectEffect, select } from 'redux-saga/effects';
import type { RootState } from './rootReducer';

/** Reads the state from a flow: `const user = yield* appSelector(getUserSelector)`. */
export function* appSelector<Selected>(
	selector: (state: RootState) => Selected
): Generator<SelectEffect, Selected, unknown> {
	const selected = yield select(selector);
	// The runner answers this effect with the selector's result.
	return selected as Selected;
}
