/** Signs the user in, whether by a stored token after each connection or by what they have typed. */
import type { SagaIterator } from 'redux-saga';
import { call, cancel, delay, fork, put, race, take } from 'redux-saga/effects';
import { languageReady, setLanguage } from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { saveUserProfile } from '@/server/calls/users';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isOmnichannelStatusAvailable } from '@/services/omnichannel/queue';
import { claimDatabase } from '@/services/session/databaseOwner';
import { endOfSession } from '@/services/session/endOfSession';
import { localAuthenticate } from '@/services/session/localAuthentication';
import { login as loginService, loginWithPassword } from '@/services/session/login';
import { findRegisteredFields, forgetRegisteredFields } from '@/services/session/registeredFields';
import { rememberUser } from '@/services/session/serversHistory';
import { isSignedInTo, updateStoredUser } from '@/services/session/storedSession';
import { appStart } from '@/store/actions/app';
import { inquiryRequest, inquiryReset } from '@/store/actions/inquiry';
import { loginFailure, type loginRequest, loginSuccess, logout, setUser } from '@/store/actions/login';
import { serverFinishAdd } from '@/store/actions/server';
import { DELETE_ACCOUNT, LOGIN, LOGOUT, SERVER, USER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { toCallFailure } from '@/store/callFailure';
import { RootEnum } from '@/store/enums';
import { isAddingBeside } from '@/store/selectors';
import type { LoginCredentials, LoginUser } from '@/store/types';
import { handleLoginSuccess } from './loginSuccess';
import { handleDeleteAccount, handleLogout } from './logout';
import { run } from './run';
import { takeLatest, takeLatestUntil } from './takeLatest';

type LoginRequest = ReturnType<typeof loginRequest>;

/** What makes a login pointless that is under way, and everything that follows one. */
const ENDS = [SERVER.SELECT_REQUEST, LOGOUT, DELETE_ACCOUNT];

/** A login is settled after this time: whoever then leaves the workspace no longer stops what follows it. */
const SETTLES_AFTER = 2000;

/** A workspace that is just starting, or a proxy before it, may take connections before it takes logins. */
const PAUSES = { first: 5000, longest: 60_000 };

export function* login(): SagaIterator {
	// A user who adds another workspace has left the login screen, and mustn't be led away by a late answer.
	yield takeLatestUntil(LOGIN.REQUEST, [...ENDS, SERVER.REQUEST, LOGIN.CANCEL], handleLoginRequest);
	// A link or a notification may lead into another workspace meanwhile, and that is then where the user wants to be.
	yield takeLatestUntil(LOGOUT, [SERVER.SELECT_REQUEST], handleLogout);
	yield takeLatest(USER.SET, handleSetUser);
	yield takeLatest(DELETE_ACCOUNT, handleDeleteAccount);
	let success: ReturnType<typeof loginSuccess> = yield take(LOGIN.SUCCESS);
	while (true) {
		const { server } = yield* appSelector(state => state.server);
		const following = yield fork(followLogin, success.user);
		// Selecting the workspace in use changes nothing.
		const leaves = (action: { type: string; server?: string }) => {
			return ENDS.includes(action.type) && action.server !== server;
		};
		// A connection that is lost soon brings another login, after which all has to come again.
		const { left, again } = yield race({
			left: take(leaves),
			again: take(LOGIN.SUCCESS),
			settled: delay(SETTLES_AFTER)
		});
		if (left || again) yield cancel(following);
		success = again ?? (yield take(LOGIN.SUCCESS));
	}
}

/** Nothing may be stored for a user who has signed out, however late that is. */
function* followLogin(user: LoginUser): SagaIterator {
	yield race([call(handleLoginSuccess, user), take([LOGOUT, DELETE_ACCOUNT])]);
}

function* handleLoginRequest(request: LoginRequest): SagaIterator {
	for (let pause = retryDelay(0, PAUSES); yield* mayComeLater(request); pause = retryDelay(pause, PAUSES)) {
		yield delay(pause);
		// Without a connection the next one brings a login of its own.
		if (!(yield* appSelector(state => state.meteor.connected))) return;
	}
}

/** One attempt. Ends with true when it has failed and nobody has refused the session. */
function* mayComeLater({ credentials, registerCustomFields }: LoginRequest): SagaIterator<boolean> {
	const controller = new AbortController();
	try {
		logEvent(events.LOGIN_DEFAULT_LOGIN);
		const user = yield* run(signIn, credentials, connectedWorkspace(), controller.signal);
		yield* run(languageReady, user.language);
		if (user.username) yield* enter(user, registerCustomFields);
		else yield* askForUsername(user);
		return false;
	} catch (error) {
		return yield* handleFailure(credentials, error);
	} finally {
		controller.abort();
	}
}

const signIn = (
	credentials: LoginCredentials,
	workspace: ConnectedWorkspace,
	signal: AbortSignal
): Promise<LoginUser> =>
	isForm(credentials)
		? loginWithPassword(credentials, workspace, signal)
		: loginService(credentials, workspace, { signal });

const isForm = (credentials: LoginCredentials): credentials is { readonly user: string; readonly password: string } =>
	!('resume' in credentials);

function* enter(user: LoginUser, registerCustomFields: LoginRequest['registerCustomFields']): SagaIterator {
	const { server } = yield* appSelector(state => state.server);
	const customFields = registerCustomFields ?? findRegisteredFields(server, user);
	// A stored session has been unlocked with its workspace. It logs in anew after every reconnect, which must not lock out
	// somebody who is using the app.
	if (!isSignedInTo(server)) yield call(localAuthenticate, server);
	yield call(claimDatabase, server, user.id);
	yield call(rememberUser, server, user.username);
	yield put(loginSuccess(user));
	if (!customFields) return;
	try {
		const reply = yield* run(saveUserProfile, {}, { ...customFields }, connectedWorkspace());
		if (!reply.success) return;
		forgetRegisteredFields(server, user);
		yield put(setUser({ ...reply.user }));
	} catch (error) {
		// The user is signed in all the same, and the next login tries again.
		log(error);
	}
}

/** A new account has none yet. The login comes again once it is chosen. */
function* askForUsername(user: LoginUser): SagaIterator {
	const { server } = yield* appSelector(state => state.server);
	yield put(setUser(user));
	// They may have left the question for another workspace, with this one still connected.
	if (yield* appSelector(isAddingBeside(server))) return;
	yield put(serverFinishAdd());
	yield put(appStart({ root: RootEnum.ROOT_SET_USERNAME }));
}

function* handleFailure(credentials: LoginCredentials, error: unknown): SagaIterator<boolean> {
	const { status } = toCallFailure(error);
	const ended = endOfSession(error);
	const { id } = yield* appSelector(state => state.login.user);
	if (ended) {
		logEvent(ended === 'Token_expired' ? events.LOGOUT_TOKEN_EXPIRED : events.LOGOUT_BY_SERVER);
		yield put(logout(true, ended));
	} else if (status === 401) {
		logEvent(events.LOGIN_DEFAULT_LOGIN_F);
		yield put(id ? logout(true, 'Logged_out_by_server') : loginFailure(error));
	} else {
		yield put(loginFailure(error));
		// A step that the user has called off leaves no reason.
		return Boolean(id && error) && !isForm(credentials);
	}
	return false;
}

function* handleSetUser({ user }: ReturnType<typeof setUser>): SagaIterator {
	setLanguage(user.language);
	if (user.statusLivechat)
		yield put(isOmnichannelStatusAvailable(user.statusLivechat) ? inquiryRequest() : inquiryReset());

	const { id } = yield* appSelector(state => state.login.user);
	const { avatarETag, requirePasswordChange } = user;
	const changed = {
		...('avatarETag' in user && { avatarETag }),
		...('requirePasswordChange' in user && { requirePasswordChange })
	};
	if (id && Object.keys(changed).length) updateStoredUser(id, changed).catch(log);
}
