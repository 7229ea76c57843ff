/**
 * Follows links from outside: back from an external login, or to a workspace, which is selected or added first. The
 * rooms that links name can't be opened yet.
 */
import type { SagaIterator } from 'redux-saga';
import { call, put, race, take } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import type { Server } from '@/database/models/servers/Server';
import UserPreferences from '@/database/userPreferences';
import { normalizeDeepLinkingServerHost } from '@/lib/addresses';
import type { DeepLinkingParams } from '@/lib/deepLinks';
import log from '@/lib/log';
import { requestNewServer } from '@/lib/newServerRequest';
import { CURRENT_SERVER } from '@/lib/storageKeys';
import { Sdk } from '@/server/service';
import { takeExternalLoginToken } from '@/services/session/externalLoginToken';
import { loginOAuthOrSso } from '@/services/session/login';
import { getServerInfo, type ServerInfo } from '@/services/session/serverInfo';
import { isSignedInTo } from '@/services/session/storedSession';
import { appInit, appReady, appStart } from '@/store/actions/app';
import type { deepLinkingOpen } from '@/store/actions/deepLinking';
import { inviteLinksRequest, inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { loginRequest } from '@/store/actions/login';
import { serverInitAdd } from '@/store/actions/server';
import { APP, DEEP_LINKING, LOGIN, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import { takeLatest } from './takeLatest';
import { unlockAndSelect } from './unlockAndSelect';

const INVITE = 'invite/';

export function* deepLinking(): SagaIterator {
	yield takeLatest(DEEP_LINKING.OPEN, handleOpen);
}

function* handleOpen({ params }: ReturnType<typeof deepLinkingOpen>): SagaIterator {
	const { type, credentialToken, credentialSecret } = params;
	try {
		if (type === 'oauth' || type === 'saml') {
			yield* startUsually();
			if (!credentialToken || !takeExternalLoginToken(credentialToken)) return;
			if (type === 'saml') yield call(loginOAuthOrSso, { saml: true, credentialToken });
			else if (credentialSecret) yield call(loginOAuthOrSso, { oauth: { credentialToken, credentialSecret } });
		} else if (params.host) {
			yield* openServer({ ...params, host: normalizeDeepLinkingServerHost(params.host) });
		} else {
			yield* startUsually();
		}
	} catch (error) {
		log(error);
		yield* startUsually();
	}
}

/** A link that leads nowhere starts the app like a tap on its icon, and leaves the running app where it is. */
function* startUsually(): SagaIterator {
	const { root } = yield* appSelector(state => state.app);
	if (!root) yield put(appInit());
}

function* openServer(params: DeepLinkingParams & { readonly host: string }): SagaIterator {
	const { host } = params;
	const record: Server | null = yield call(getServerById, host);
	if (record && isSignedInTo(host)) {
		yield* reach(host);
		yield* complete(params);
		return;
	}

	const info: ServerInfo = yield call(getServerInfo, host);
	if (!info.success) yield* startUsually();
	else yield* add(params);
}

function* reach(host: string): SagaIterator {
	const isCurrent = UserPreferences.getString(CURRENT_SERVER) === host;
	const { connected } = yield* appSelector(state => state.server);
	if (isCurrent && connected) return;
	yield* unlockAndSelect(host, { changeServer: !isCurrent });
	// What the database remembers can be read before the workspace answers.
	yield put(appReady());
	yield* untilLogin(host);
}

function* untilLogin(host: string): SagaIterator {
	const { isAuthenticated } = yield* appSelector(state => state.login);
	if (!isAuthenticated || Sdk.current?.client.host !== host) yield take(LOGIN.SUCCESS);
}

/** The user adds the workspace on its screen, or only watches when the link brings a login. */
function* add({ host, token, path, ...params }: DeepLinkingParams & { readonly host: string }): SagaIterator {
	const isConnected = Sdk.current?.client.host === host;
	if (!isConnected) {
		const previousServer = UserPreferences.getString(CURRENT_SERVER);
		yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
		yield put(appReady());
		if (previousServer) yield put(serverInitAdd(previousServer));
		requestNewServer(host);
	}
	if (!token) {
		// It waits for the login.
		if (path?.startsWith(INVITE)) yield put(inviteLinksSetToken(path.slice(INVITE.length)));
		return;
	}

	if (!isConnected) {
		const { failed } = yield race({ selected: take(SERVER.SELECT_SUCCESS), failed: take(SERVER.FAILURE) });
		if (failed) return;
	}
	yield put(loginRequest({ resume: token }, true));
	yield take(LOGIN.SUCCESS);
	const { root } = yield* appSelector(state => state.app);
	if (root !== RootEnum.ROOT_INSIDE) {
		yield take((action: { type: string; root?: RootEnum }) => {
			return action.type === APP.START && action.root === RootEnum.ROOT_INSIDE;
		});
	}
	yield* complete({ ...params, host, path });
}

function* complete({ path, rid }: DeepLinkingParams): SagaIterator {
	if (path?.startsWith(INVITE) && !rid) yield put(inviteLinksRequest(path.slice(INVITE.length)));
	yield put(appStart({ root: RootEnum.ROOT_INSIDE }));
	yield put(appReady());
}
