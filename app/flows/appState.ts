/** What happens when the user leaves the app and comes back to it, and when the device changes networks. */
import type { SagaIterator } from 'redux-saga';
import { call, take } from 'redux-saga/effects';
import log from '@/lib/log';
import { acquireMissingToken, checkPendingNotification } from '@/notifications/push';
import { setUserPresenceAway, setUserPresenceOnline } from '@/server/calls/users';
import { type ConnectedWorkspace, connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { recoverSocket } from '@/server/socketHealth';
import { forgetNotedForms, noteForms } from '@/services/session/leftForms';
import { localAuthenticate, saveLastLocalAuthenticationSession } from '@/services/session/localAuthentication';
import { checkOtherSessions } from '@/services/session/otherWorkspaces';
import type { setNetInfoState } from '@/store/actions/app';
import { APP, APP_STATE } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';
import { rootAfterLoading } from './rootState';
import { takeLatest } from './takeLatest';

export function* appState(): SagaIterator {
	yield takeLatest(APP_STATE.FOREGROUND, appHasComeBackToForeground);
	yield takeLatest(APP_STATE.BACKGROUND, appHasComeBackToBackground);
	// The first report comes at the launch, and tells of no change.
	yield take(APP.SET_NET_INFO_STATE);
	yield takeLatest(APP.SET_NET_INFO_STATE, networkHasChanged);
}

/** What was open on the last network is dead, and would be missed only after half a minute: a call would ring in vain. */
function* networkHasChanged({ netInfoState }: ReturnType<typeof setNetInfoState>): SagaIterator {
	if (netInfoState !== 'none') yield call(recoverSocket, { isOtherNetwork: true });
}

/**
 * Whoever shares something sees them, too, and is one press from all others. A session that is loading will show them by
 * itself, perhaps only when somebody else has the device.
 */
const showsRooms = (state: RootState): boolean =>
	state.app.root === RootEnum.ROOT_INSIDE ||
	state.app.root === RootEnum.ROOT_SHARE_EXTENSION ||
	(rootAfterLoading(state) !== undefined && currentWorkspace() !== null);

function* appHasComeBackToForeground(): SagaIterator {
	const workspace = currentWorkspace();
	if (workspace) forgetNotedForms(workspace);
	if (!(yield* appSelector(showsRooms))) {
		yield call(tellPresence, setUserPresenceOnline);
		return;
	}
	const { server } = yield* appSelector(state => state);
	// Whoever has the device now may never get past the lock.
	checkOtherSessions().catch(log);
	// Also without a login: the rooms on the screen come from the database.
	yield call(localAuthenticate, server.server);
	recoverSocket().catch(log);
	checkPendingNotification().catch(log);
	acquireMissingToken().catch(log);
	const { isAuthenticated } = yield* appSelector(state => state.login);
	if (isAuthenticated) yield call(setUserPresenceOnline, connectedWorkspace());
}

/** Whoever is adding another workspace is still signed in to the one that they come from. */
async function tellPresence(tell: (workspace: ConnectedWorkspace) => Promise<unknown>): Promise<void> {
	if (isLoginReady()) await tell(connectedWorkspace()).catch(log);
}

function* appHasComeBackToBackground(): SagaIterator {
	const workspace = currentWorkspace();
	if (workspace) noteForms(workspace);
	if (!(yield* appSelector(showsRooms))) {
		yield call(tellPresence, setUserPresenceAway);
		return;
	}
	if (!isLoginReady()) return;
	const { server } = yield* appSelector(state => state);
	yield call(saveLastLocalAuthenticationSession, server.server);
	yield call(setUserPresenceAway, connectedWorkspace());
}
