/** Adds a workspace by its address, up to the screen where the user signs in. */
import type { SagaIterator } from 'redux-saga';
import { call, put } from 'redux-saga/effects';
import i18n from '@/i18n';
import log from '@/lib/log';
import { NavigationService, screenInFrontOrFirst } from '@/lib/navigation/navigationService';
import { Silence } from '@/server/sdk/answerLimit';
import { sslPinning } from '@/services/session/clientCertificates';
import { localAuthenticate } from '@/services/session/localAuthentication';
import { getLoginServices } from '@/services/session/loginServices';
import { rememberServer } from '@/services/session/serversHistory';
import { findSignedInAddress, isSignedInTo } from '@/services/session/storedSession';
import { getLoginSettings } from '@/services/workspace/publicSettings';
import { setLoginServices } from '@/store/actions/login';
import { selectServerRequest, serverFailure, type serverRequest } from '@/store/actions/server';
import { clearSettings } from '@/store/actions/settings';
import { SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { run } from './run';
import { getServerInfoSaga } from './serverRecord';
import { takeLatestUntil } from './takeLatest';

/** A user who selects a workspace meanwhile, such as the one from before, has changed their mind. */
export function* addServer() {
	// The handler puts a select request too, but as its last step, so nothing of its work is left
	// to be cut short by it.
	yield takeLatestUntil(SERVER.REQUEST, [SERVER.SELECT_REQUEST], handleServerRequest);
}

function* handleServerRequest(request: ReturnType<typeof serverRequest>): SagaIterator {
	const { username, fromServerHistory } = request;
	// The address under which the user is already signed in wins over the one typed, so other
	// capitals don't make a second workspace.
	const server = findSignedInAddress(request.server) ?? request.server;
	// Aborted in the finally block, which also runs when the saga is cancelled, so the requests of
	// an abandoned attempt end with it.
	const controller = new AbortController();
	// Taken before the first wait, to tell later whether the user has left this screen meanwhile.
	const screen = screenInFrontOrFirst();
	try {
		sslPinning.restoreCertificate(server);
		const record = yield* getServerInfoSaga({ server });
		if (!record) return;

		const version = record.version ?? '';
		// One limit for both requests together. It stays apart from the joined signal, as
		// limit.aborted later decides between "too slow" and "unreachable".
		const limit = AbortSignal.timeout(Silence.URGENT);
		const signal = AbortSignal.any([controller.signal, limit]);
		// If the new workspace's can't be fetched, the login must not follow those of the one before.
		yield put(clearSettings());
		yield put(setLoginServices({}));
		const [hasSettings] = yield* run(() =>
			Promise.all([getLoginSettings({ server, serverVersion: version, signal }), getLoginServices(server, signal)])
		);
		// Only the settings are looked at here. A rejection of either request goes to the catch
		// block instead, which puts a failure without a message.
		if (!hasSettings) {
			yield put(serverFailure(i18n.t(limit.aborted ? 'Workspace_too_slow' : 'Workspace_unreachable')));
			return;
		}

		const { Accounts_iframe_enabled: isLoginInPage } = yield* appSelector(state => state.settings);
		// Someone who has moved on to another screen isn't pulled away from it, but the workspace
		// is still remembered and selected.
		if (screen.isFocused()) {
			NavigationService.navigate('WorkspaceView');
			if (fromServerHistory && !isLoginInPage) NavigationService.navigate('LoginView', { username });
		}
		yield call(rememberServer, server);
		// The call waits for the local authentication, so a workspace with a session is selected
		// only after it.
		if (isSignedInTo(server)) yield call(localAuthenticate, server);
		yield put(selectServerRequest(server, version, false));
	} catch (error) {
		yield put(serverFailure());
		log(error);
	} finally {
		controller.abort();
	}
}
