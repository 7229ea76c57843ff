/** Makes a known workspace the one in use. */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put, race, take } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import UserPreferences from '@/database/userPreferences';
import i18n, { languageReady } from '@/i18n';
import log, { logServerVersion } from '@/lib/log';
import { CURRENT_SERVER } from '@/lib/storageKeys';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { takeUpMessages } from '@/services/messages/sending/sendMessage';
import { sslPinning } from '@/services/session/clientCertificates';
import { connect, disconnect } from '@/services/session/connect';
import { claimDatabase } from '@/services/session/databaseOwner';
import { listenToOtherWorkspaces } from '@/services/session/otherWorkspaces';
import { getStoredUser } from '@/services/session/storedSession';
import { turnRound } from '@/services/session/turnRound';
import { setCustomEmojis } from '@/services/workspace/customEmojis';
import { setPermissions } from '@/services/workspace/permissions';
import { getSettings, setSettings } from '@/services/workspace/publicSettings';
import { setRoles } from '@/services/workspace/roles';
import { appStart } from '@/store/actions/app';
import { encryptionStop } from '@/store/actions/encryption';
import { clearUser, setLoginServices, setUser } from '@/store/actions/login';
import {
	leaveServer,
	selectServerCancel,
	selectServerFailure,
	type selectServerRequest,
	selectServerSuccess
} from '@/store/actions/server';
import { clearSettings } from '@/store/actions/settings';
import { DELETE_ACCOUNT, LOGIN, LOGOUT, METEOR, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import { isAddingBeside } from '@/store/selectors';
import type { LoginUser } from '@/store/types';
import { openStoredKeys } from './encryption';
import { isSharing, rootAfterLoading } from './rootState';
import { run } from './run';
import { getServerInfoSaga, showSupport } from './serverRecord';
import { takeLatestUntil } from './takeLatest';

/** The logout flows go on with a workspace of their own choice. */
export function* selectServer() {
	yield takeLatestUntil(SERVER.SELECT_REQUEST, [LOGOUT, DELETE_ACCOUNT], handleSelectServer);
	yield takeLatestUntil(METEOR.DISCONNECT, [SERVER.SELECT_REQUEST, LOGOUT, DELETE_ACCOUNT], handleLostConnection);
}

/** For a workspace without a name of its own. */
const PRODUCT_NAME = 'Sorvel';

/** A switch waits for the login, so that the rooms are up to date when they show, but not longer than this. */
const LOGIN_LIMIT = 30_000;

/** And when there isn't even a connection by now, the network is down: the rooms come as the database knows them. */
const CONNECTION_LIMIT = 5000;

function* handleSelectServer(request: ReturnType<typeof selectServerRequest>): SagaIterator {
	const { server, version, fetchVersion, changeServer } = request;
	try {
		const { isAuthenticated } = yield* appSelector(state => state.login);
		if (isAuthenticated && currentWorkspace()?.server === server) {
			yield* stayConnected(server);
			return;
		}

		sslPinning.restoreCertificate(server);
		// All that takes time comes first. Then the old workspace gives way to the new one in a single step, so that a
		// selection that is cancelled, wherever it is, leaves no mixture of the two.
		const user = yield* run(getStoredUser, server);
		const record = yield* run(getServerById, server);
		yield* run(languageReady, user?.language);
		yield* leaveWorkspace();
		yield* showSupport(record);
		if (user) yield* takeUpSession(server, user, { name: record?.name || server, changeServer });
		else yield* showLogin(server, { isNew: !fetchVersion });

		if (!fetchVersion) yield put(selectServerSuccess({ server, version, name: PRODUCT_NAME }));
		// The settings have been asked for by the rules of the version that was known.
		else if ((yield* refresh(server, version)) !== version) void getSettings();
		listenToOtherWorkspaces().catch(log);
	} catch (error) {
		yield put(selectServerFailure());
		log(error);
		// Nothing else would end the wait.
		if (yield* appSelector(rootAfterLoading)) yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	}
}

function* leaveWorkspace(): SagaIterator {
	// What is still to be saved knows by the store whose it is. A dead network takes long to close a connection.
	disconnect().catch(log);
	yield put(encryptionStop());
	yield put(leaveServer());
}

function* forgetLoginSettings(): SagaIterator {
	yield put(clearSettings());
	yield put(setLoginServices({}));
}

/** A workspace that was away may be another version by now, and nobody has told us which settings have changed. */
function* handleLostConnection(): SagaIterator {
	yield take(METEOR.SUCCESS);
	const { server, version } = yield* appSelector(state => state.server);
	// The store tells how the other one gets on. Whoever comes back from there brings another connection or a selection.
	if (yield* appSelector(isAddingBeside(server))) return;
	yield* refresh(server, version);
	void getSettings();
}

/** Asks the workspace which version it is by now. */
function* refresh(server: string, knownVersion: string): SagaIterator<string> {
	const record = yield* getServerInfoSaga({ server, raiseError: false });
	const version = record?.version ?? knownVersion;
	logServerVersion(version);
	yield put(selectServerSuccess({ server, version, name: record?.name || PRODUCT_NAME }));
	return version;
}

/** The user comes back from adding another workspace, whose login settings may have taken the place of these. */
function* stayConnected(server: string): SagaIterator {
	yield put(clearSettings());
	yield call(setSettings, connectedWorkspace());
	yield* showSupport(yield* run(getServerById, server));
	yield put(appStart({ root: (yield* appSelector(isSharing)) ? RootEnum.ROOT_SHARE_EXTENSION : RootEnum.ROOT_INSIDE }));
	yield put(selectServerCancel());
}

/** Shows what the database remembers of the workspace, while the connection and the login are still to come. */
function* takeUpSession(
	server: string,
	user: Partial<LoginUser>,
	{ name, changeServer }: { readonly name: string; readonly changeServer: boolean }
): SagaIterator {
	const isForSharing = yield* appSelector(isSharing);
	if (!isForSharing) {
		yield put(appStart({ root: RootEnum.ROOT_LOADING, text: i18n.t('Switching_to_workspace', { name }) }));
	}
	yield* forgetLoginSettings();
	// What is set is laid over the user so far, who belongs to another workspace.
	yield put(clearUser());
	yield put(setUser(user));
	yield call(connect, { server });
	UserPreferences.setString(CURRENT_SERVER, server);
	if (user.id) yield call(claimDatabase, server, user.id);
	loadFromDatabase();
	yield call(setSettings, connectedWorkspace());
	yield* openStoredKeys(connectedWorkspace());

	if (changeServer || isForSharing) yield* waitForLogin();
	// A login may have led somewhere else.
	const root = yield* appSelector(rootAfterLoading);
	if (root && !turnRound()) yield put(appStart({ root }));
}

function* waitForLogin(): SagaIterator {
	const isConnected = yield* appSelector(state => state.meteor.connected);
	if (!isConnected) {
		const { connected } = yield race({
			connected: take(METEOR.SUCCESS),
			failed: take(METEOR.DISCONNECT),
			late: delay(CONNECTION_LIMIT)
		});
		if (!connected) return;
	}
	const { isAuthenticated, failure } = yield* appSelector(state => state.login);
	if (isAuthenticated || failure) return;
	yield race([take([LOGIN.SUCCESS, LOGIN.FAILURE, METEOR.DISCONNECT]), delay(LOGIN_LIMIT)]);
}

/** For a new workspace the store holds what its login needs already. */
function* showLogin(server: string, { isNew }: { readonly isNew: boolean }): SagaIterator {
	if (!isNew) yield* forgetLoginSettings();
	yield put(clearUser());
	yield call(connect, { server });
	loadFromDatabase();
	yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
}

function loadFromDatabase(): void {
	const workspace = connectedWorkspace();
	const kept = [setCustomEmojis, setPermissions, setRoles].map(show => show(workspace));
	Promise.all([...kept, takeUpMessages(workspace)]).catch(log);
}
