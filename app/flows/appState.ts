/** What happens when the user leaves the app and comes back to it. */
import type { SagaIterator } from 'redux-saga';
import { call } from 'redux-saga/effects';
import log from '@/lib/log';
import { acquireMissingToken, checkPendingNotification } from '@/notifications/push';
import { isLoginReady } from '@/server/loginReady';
import { recoverSocket } from '@/server/socketHealth';
import { setUserPresenceAway, setUserPresenceOnline } from '@/server/users';
import { localAuthenticate, saveLastLocalAuthenticationSession } from '@/services/session/localAuthentication';
import { APP_STATE } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import { takeLatest } from './takeLatest';

export function* appState(): SagaIterator {
	yield takeLatest(APP_STATE.FOREGROUND, appHasComeBackToForeground);
	yield takeLatest(APP_STATE.BACKGROUND, appHasComeBackToBackground);
}

/** Whoever shares something sees them, too, and is one press from all others. */
const showsRooms = (root?: RootEnum): boolean =>
	root === RootEnum.ROOT_INSIDE || root === RootEnum.ROOT_SHARE_EXTENSION;

function* appHasComeBackToForeground(): SagaIterator {
	const { app, server } = yield* appSelector(state => state);
	if (!showsRooms(app.root)) return;
	try {
		// Also without a login: the rooms on the screen come from the database.
		yield call(localAuthenticate, server.server);
		recoverSocket().catch(log);
		checkPendingNotification().catch(log);
		acquireMissingToken().catch(log);
		const { isAuthenticated } = yield* appSelector(state => state.login);
		if (isAuthenticated) yield call(setUserPresenceOnline);
	} catch (error) {
		log(error);
	}
}

function* appHasComeBackToBackground(): SagaIterator {
	const { app, server } = yield* appSelector(state => state);
	if (!showsRooms(app.root) || !isLoginReady()) return;
	try {
		yield call(saveLastLocalAuthenticationSession, server.server);
		yield call(setUserPresenceAway);
	} catch (error) {
		log(error);
	}
}
