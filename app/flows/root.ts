import { all, fork } from 'redux-saga/effects';
import { addServer } from './addServer';
import { appState } from './appState';
import { deepLinking } from './deepLinking';
import { init } from './init';
import { login } from './login';
import { messages } from './messages';
import { roomRemoval } from './roomRemoval';
import { rooms } from './rooms';
import { selectServer } from './selectServer';
import { typing } from './typing';
import { watchHistoryRequests } from './watchHistoryRequests';

/** Starts every flow of the app, in this order. It runs as long as the store does. */
export function* root() {
	yield all([
		fork(init),
		fork(rooms),
		fork(typing),
		fork(roomRemoval),
		fork(watchHistoryRequests),
		fork(login),
		fork(messages),
		fork(addServer),
		fork(selectServer),
		fork(appState),
		fork(deepLinking)
	]);
}
