import { all, fork } from 'redux-saga/effects';
import { deepLinking } from './deepLinking';
import { init } from './init';

/** Starts every flow of the app, in this order. It runs as long as the store does. */
export function* root() {
	yield all([fork(init), fork(deepLinking)]);
}
