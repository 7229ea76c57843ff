import type { SagaIterator } from 'redux-saga';
import { all, call, delay, fork } from 'redux-saga/effects';
import log from '@/lib/log';
import { addServer } from './addServer';
import { appState } from './appState';
import { createChannel } from './createChannel';
import { createDiscussion } from './createDiscussion';
import { deepLinking } from './deepLinking';
import { encryption } from './encryption';
import { forcedLock } from './forcedLock';
import { init } from './init';
import { inquiries } from './inquiries';
import { inviteLinks } from './inviteLinks';
import { login } from './login';
import { messages } from './messages';
import { roomRemoval } from './roomRemoval';
import { rooms } from './rooms';
import { selectServer } from './selectServer';
import { troubleshootingNotification } from './troubleshootingNotification';
import { typing } from './typing';
import { root as videoConf } from './videoConf';
import { watchHistoryRequests } from './watchHistoryRequests';

const FLOWS = [
	init,
	rooms,
	typing,
	createChannel,
	createDiscussion,
	inviteLinks,
	roomRemoval,
	watchHistoryRequests,
	login,
	messages,
	addServer,
	selectServer,
	appState,
	forcedLock,
	deepLinking,
	encryption,
	inquiries,
	videoConf,
	troubleshootingNotification
];

/** Starts every flow of the app, in this order. It runs as long as the store does. */
export function* root(): SagaIterator {
	yield all(FLOWS.map(flow => fork(keepGoing, flow)));
}

/** A flow that fails begins anew, and the others hear nothing of it. */
function* keepGoing(flow: () => Iterator<unknown>): SagaIterator {
	while (true) {
		try {
			yield call(flow);
			return;
		} catch (error) {
			log(error);
			// One that fails at its very start must not stop the page.
			yield delay(0);
		}
	}
}
