import type { SagaIterator } from 'redux-saga';
import { delay, race, take } from 'redux-saga/effects';
import { CalledOff } from '@/lib/waits/CalledOff';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { hurrySession } from '@/server/loginReady';
import { LOGIN } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';

/** Whoever has sent a form can do nothing else until it is through. */
const LOGIN_LIMIT = 10_000;

/**
 * Right after a launch the login may still be under way. Throws when it doesn't come, as without a connection, or when
 * the user goes to another workspace first: what they have asked for must not happen there.
 */
export function* untilSignedIn(workspace: ConnectedWorkspace): SagaIterator<void> {
	if (yield* appSelector(state => state.login.isAuthenticated)) return;
	hurrySession(workspace.client);
	const [login] = yield race([take(LOGIN.SUCCESS), delay(LOGIN_LIMIT)]);
	if (!workspace.isCurrent()) throw new CalledOff();
	if (!login) throw new Error('The user is not signed in');
}
