/** Leads the user into the workspace that a link or a notification names: in use, known, or still to be added. */
import type { SagaIterator } from 'redux-saga';
import { call, put, race, take } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import UserPreferences from '@/database/userPreferences';
import { askToSignIn, showErrorAlert, tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { NavigationService } from '@/lib/navigation/navigationService';
import { requestNewServer } from '@/lib/signals/newServerRequest';
import { CURRENT_SERVER } from '@/lib/storageKeys';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { mayEndCall, mayLeave } from '@/services/calls/mayEndCall';
import { loginOAuthOrSso } from '@/services/session/login';
import { getServerInfo } from '@/services/session/serverInfo';
import { isSignedInTo, signedInPerson } from '@/services/session/storedSession';
import { appInit, appReady, appStart } from '@/store/actions/app';
import { serverInitAdd } from '@/store/actions/server';
import { SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { toCallFailure } from '@/store/callFailure';
import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';
import { isSharing } from './rootState';
import { run } from './run';
import { unlockAndSelect } from './unlockAndSelect';

export interface Entrance {
	/** The workspace's address. */
	readonly host: string;
	/** Signs in to a workspace where nobody is yet. */
	readonly token?: string;
}

/**
 * Ends with true once the workspace's screens are there, as the database knows them: it may not even be connected. Ends
 * with false when there is no such workspace, of which the user is told, or when they have gone elsewhere.
 */
export function* enterWorkspace({ host, token }: Entrance): SagaIterator<boolean> {
	if (yield* appSelector(isInside(host))) return yield* run(() => mayEndCall({ staysInWorkspace: true }));
	const record = yield* run(getServerById, host);
	if (record && isSignedInTo(host)) {
		if (!(yield* run(mayLeave))) return false;
		// The selection would lead back to what is being shared.
		if (yield* appSelector(isSharing)) yield put(appStart({ root: RootEnum.ROOT_LOADING }));
		yield* unlockAndSelect(host, { changeServer: UserPreferences.getString(CURRENT_SERVER) !== host });
		yield put(appReady());
	} else {
		const info = yield* run(getServerInfo, host);
		if (!info.success) {
			yield* startUsually();
			showErrorAlert(info.message, i18n.t('Oops'));
			return false;
		}
		if (token) yield* signIn(host, token);
		else if (!(yield* showLogin(host))) return false;
	}
	return yield* stays(host, isInside(host));
}

/** Like a tap on the app's icon. The running app stays where it is. */
export function* startUsually(): SagaIterator {
	const { root } = yield* appSelector(state => state.app);
	if (!root) yield put(appInit());
}

/**
 * Waits for the state. Ends with false when the user has gone to another workspace first. One whose login has expired is
 * signed out and asked to sign in again, which leads on; but when somebody else signs in there, it ends with false, too:
 * what this person wanted is nobody else's. Where nobody is signed in yet, it waits for anybody.
 */
export function* stays(
	host: string,
	condition: (state: RootState) => boolean,
	person = signedInPerson(host)
): SagaIterator<boolean> {
	const leaves = ({ type, server }: { readonly type: string; readonly server?: string }) =>
		(type === SERVER.REQUEST || type === SERVER.SELECT_REQUEST) && server !== host;
	const { left } = yield race({ reached: call(until, condition), left: take(leaves) });
	return !left && (!person || signedInPerson(host) === person);
}

export function* until(condition: (state: RootState) => boolean): SagaIterator {
	while (!(yield* appSelector(condition))) yield take('*');
}

export const isInside =
	(host: string) =>
	({ app }: RootState): boolean =>
		app.root === RootEnum.ROOT_INSIDE && currentWorkspace()?.server === host;

/** Ends with true once the workspace is ready for somebody to sign in. */
export function* openLogin(host: string): SagaIterator<boolean> {
	if (!(yield* showLogin(host))) return false;
	return yield* stays(host, ({ server }) => server.connected && server.server === host);
}

/** Whoever is there already, with a form half filled in perhaps, isn't disturbed. Ends with false for who would rather stay elsewhere. */
function* showLogin(host: string): SagaIterator<boolean> {
	const isThere = currentWorkspace()?.server === host && NavigationService.getCurrentRoute()?.name !== 'NewServerView';
	if (isThere) return true;
	if (!(yield* run(mayLeave))) return false;
	const previousServer = UserPreferences.getString(CURRENT_SERVER);
	// It comes first: a login of that workspace may end at any moment.
	if (previousServer && previousServer !== host) yield put(serverInitAdd(previousServer));
	yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	yield put(appReady());
	// The screen for it asks for the workspace by itself then.
	requestNewServer(host);
	return true;
}

/** Whoever made the link has chosen the account, and what the user then writes would be for its owner to read. */
function* signIn(host: string, token: string): SagaIterator {
	if (!(yield* openLogin(host))) return;
	const workspace = connectedWorkspace();
	if (!(yield* run(askToSignIn, host))) return;
	try {
		yield call(loginOAuthOrSso, { resume: token }, workspace);
	} catch (error) {
		// A user who would rather not give a code leaves no reason.
		if (toCallFailure(error).status === 401) showErrorAlert(i18n.t('Token_expired'), i18n.t('Oops'));
		else if (error) tellFailure(error);
	}
}
