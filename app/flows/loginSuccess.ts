/** Starts everything that a signed-in session needs, after each login and so after each reconnect. */
import type { SagaIterator } from 'redux-saga';
import { call, put, spawn } from 'redux-saga/effects';
import log from '@/lib/log';
import EventEmitter from '@/lib/signals/EventEmitter';
import { withLimit } from '@/lib/waits/withLimit';
import { retryMissingPictures } from '@/platform/elements/missingPictures';
import { getUsersRoles, setUserPresenceAway } from '@/server/calls/users';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { takeUpChanges } from '@/services/messages/sending/changeMessage';
import { takeUpMarks } from '@/services/messages/sending/markMessage';
import { takeUpMessages } from '@/services/messages/sending/sendMessage';
import { isOmnichannelStatusAvailable } from '@/services/omnichannel/queue';
import { silencePushes } from '@/services/session/farewells';
import { offerLeftForms } from '@/services/session/leftForms';
import { registerPushToken } from '@/services/session/push';
import { isSignedInTo, storeSession } from '@/services/session/storedSession';
import { turnRound } from '@/services/session/turnRound';
import { takeUpUploads } from '@/services/uploads/sendFileMessage';
import { emojiEvents, getCustomEmojis } from '@/services/workspace/customEmojis';
import { getPermissions } from '@/services/workspace/permissions';
import { getUserPresence, refreshDmUsersPresence, subscribeUsersPresence } from '@/services/workspace/presence';
import { subscribeSettings } from '@/services/workspace/publicSettings';
import { getRoles, roleEvents } from '@/services/workspace/roles';
import { getSlashCommands } from '@/services/workspace/slashCommands';
import { appStart } from '@/store/actions/app';
import { encryptionInit } from '@/store/actions/encryption';
import { inquiryRequest } from '@/store/actions/inquiry';
import { inviteLinksRequest } from '@/store/actions/inviteLinks';
import { logout, setUser } from '@/store/actions/login';
import { roomsRequest } from '@/store/actions/rooms';
import { initTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import { setUsersRoles } from '@/store/actions/usersRoles';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import { store } from '@/store/holder';
import { isAddingBeside } from '@/store/selectors';
import type { LoginUser } from '@/store/types';
import { isSharing } from './rootState';
import { startVoipFork } from './voiceCalls';

/** Those of the last time do until then. */
const PERMISSIONS_LIMIT = 5000;

/** What else a login brings up to date, each on its own. */
const FOLLOWING: readonly ((workspace: ConnectedWorkspace) => Promise<unknown>)[] = [
	takeUpMessages,
	takeUpChanges,
	takeUpMarks,
	takeUpUploads,
	offerLeftForms,
	workspace => workspace.follow(emojiEvents),
	getCustomEmojis,
	workspace => workspace.follow(roleEvents),
	getRoles,
	getSlashCommands,
	registerPushToken,
	refreshDmUsersPresence,
	subscribeSettings,
	showUsersRoles
];

/**
 * Runs top to bottom once per login and gives up quietly at two points where the user may have
 * gone elsewhere: after the permissions and after the session has been stored. An error thrown on
 * the way is logged and leaves the later steps undone.
 */
export function* handleLoginSuccess(user: LoginUser): SagaIterator {
	try {
		// Taken once at the start, so that the later steps keep to the workspace of this login
		// even if another one is selected meanwhile.
		const workspace = connectedWorkspace();
		yield put(setUser(user));
		workspace.catchUps.begin();
		yield put(roomsRequest());
		yield put(encryptionInit());
		yield spawn(startVoipFork);
		// The request is under way before the saga waits for it. The rest of the login is held up
		// by it for 5000 ms at the longest.
		yield call(withLimit, getPermissions(workspace), PERMISSIONS_LIMIT);
		if (yield* hasLeft(workspace)) return;

		if (isOmnichannelStatusAvailable(user.statusLivechat)) yield put(inquiryRequest());
		subscribeUsersPresence(workspace);
		// Started in the order of the list and not waited for, so a slow one delays neither the
		// others nor the way in. Each has a catch of its own, because the try around them does not
		// see the rejection of a promise that nobody awaits.
		for (const work of FOLLOWING) work(workspace).catch(log);
		// Read before appStart further down changes the root: a login that is only just entering
		// does not count as away, even in the background.
		const { root, background } = yield* appSelector(state => state.app);
		// The user has left the app while the login was under way.
		const isAway = root === RootEnum.ROOT_INSIDE && background && isLoginReady();
		if (isAway) setUserPresenceAway(workspace).catch(log);
		getUserPresence(user.id);

		// A forced logout, so handleLogout keeps the unsent work for the next login and tells the
		// user the reason.
		if (!(yield* isStored(workspace.server, user))) return yield put(logout(true, 'Storage_full'));
		silencePushes();
		// Storing took time in which the user may have moved on, and 'connected' would then be
		// announced for the wrong workspace.
		if (yield* hasLeft(workspace)) return;
		EventEmitter.emit('connected');
		retryMissingPictures();
		// Each reconnect brings a login, and most find the user busy elsewhere.
		const staysAway = (yield* appSelector(isSharing)) || (yield* appSelector(isAddingBeside(workspace.server)));
		// The root is read afresh, as the value from before the storing may be out of date.
		const isEntering = (yield* appSelector(({ app }) => app.root)) !== RootEnum.ROOT_INSIDE;
		// turnRound is called only for a user who is entering and not busy elsewhere. If it
		// returns true, the flow ends without opening the inside.
		if (!staysAway && isEntering && turnRound()) return;
		if (!staysAway) yield put(appStart({ root: RootEnum.ROOT_INSIDE }));
		const { token, server } = yield* appSelector(state => state.inviteLinks);
		// An invite is bound to its server, so a token meant for another workspace is left alone
		// here.
		if (token && server === workspace.server) yield put(inviteLinksRequest(token));
		yield put(initTroubleshootingNotification());
	} catch (error) {
		log(error);
	}
}

/** A login that was stored before goes on, whatever else there is no room for. */
function* isStored(server: string, user: LoginUser): SagaIterator<boolean> {
	try {
		yield call(storeSession, server, user);
	} catch (error) {
		log(error);
	}
	// The storage decides, not whether the call threw: after a failed write a first login gives
	// false, a repeated one whose earlier session is still there gives true.
	return isSignedInTo(server);
}

/** The user may select another workspace at any time; from then on all that follows would be about that one. */
function* hasLeft(workspace: ConnectedWorkspace): SagaIterator<boolean> {
	const selected = yield* appSelector(state => state.server.server);
	return selected !== workspace.server || !workspace.isCurrent();
}

async function showUsersRoles(workspace: ConnectedWorkspace): Promise<void> {
	const usersRoles = await getUsersRoles(workspace);
	// Asked after the wait, because the store is shared and would otherwise show the roles of a
	// workspace already left.
	if (usersRoles && workspace.isCurrent()) store.dispatch(setUsersRoles(usersRoles));
}
