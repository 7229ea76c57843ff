/**
 * Opens what the user was led to from outside the app: a room, a message, an invitation, the end of an external login, a
 * call. Links may come from anybody.
 */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put, race, take } from 'redux-saga/effects';
import { getRoom, getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import { mayLeaveForms } from '@/helpers/unsavedForms';
import i18n from '@/i18n';
import type { LinkOf } from '@/lib/addresses/deepLinks';
import log from '@/lib/log';
import { screenInFrontOrFirst, waitForRooms } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { terminateNativeCall } from '@/media-signaling/nativeCalls';
import { resetVoipState } from '@/notifications/mediaCallEvents';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { mayEndCall } from '@/services/calls/mayEndCall';
import { videoConfJoin } from '@/services/calls/videoConference';
import { canOpenRoom, type LinkedRoom } from '@/services/rooms/canOpenRoom';
import { goRoom, navigateToRoom, type RoomItem } from '@/services/rooms/goRoom';
import { takeExternalLogin } from '@/services/session/externalLoginToken';
import { loginOAuthOrSso } from '@/services/session/login';
import { findNamedServer, isSignedInTo, signedInPerson } from '@/services/session/storedSession';
import { beginErrand } from '@/services/session/turnRound';
import { forgetSharedFiles } from '@/services/uploads/sharedFiles';
import type { deepLinkingClickCallPush, deepLinkingOpen, deepLinkingOpenCall } from '@/store/actions/deepLinking';
import { inviteLinksClear, inviteLinksRequest, inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { shareRequest } from '@/store/actions/share';
import { DEEP_LINKING, LOGOUT, SHARE } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import type { RootState } from '@/store/rootReducer';
import type { VideoConfPush } from '@/store/types';
import { enterWorkspace, isInside, openLogin, startUsually, stays } from './enterWorkspace';
import { run } from './run';
import { isSharable, share } from './sharing';
import { takeLatest, takeLatestUntil } from './takeLatest';
import { tell } from './videoConf';

/** A workspace that hasn't signed the user in by then can't be asked for a room. */
const LOGIN_LIMIT = 15_000;

export function* deepLinking(): SagaIterator {
	yield takeLatestUntil(DEEP_LINKING.OPEN, [SHARE.REQUEST], asErrand(handleOpen));
	// On its own: a link that leads nowhere must not end it.
	yield takeLatest(SHARE.REQUEST, asErrand(handleShared));
	yield takeLatest(DEEP_LINKING.OPEN_VIDEO_CONF, asErrand(handleClickCallPush));
	yield takeLatest(DEEP_LINKING.OPEN_CALL, asErrand(handleAcceptedCall));
}

const asErrand = <Taken>(handler: (action: Taken) => SagaIterator) =>
	function* (action: Taken): SagaIterator {
		const end = beginErrand();
		try {
			yield* handler(action);
		} finally {
			end();
		}
	};

function* handleOpen({ link }: ReturnType<typeof deepLinkingOpen>): SagaIterator {
	try {
		if (link?.kind === 'login') yield* finishExternalLogin(link);
		else if (link?.kind === 'invitation') yield* followInvitation(link);
		else if (link?.kind === 'room') yield* openPlace(link);
		else if (link?.kind === 'shared' && isSharable(link)) yield* takeShared(link);
		else {
			// Each other kind leads somewhere.
			link satisfies LinkOf<'shared'> | null;
			yield* startUsually();
			showErrorAlert(i18n.t('Link_leads_nowhere'), i18n.t('Oops'));
		}
	} catch (error) {
		log(error);
		yield* startUsually();
	}
}

/** What the user is writing, also to what was shared before, would go with the screens. */
function* takeShared(content: LinkOf<'shared'>): SagaIterator {
	let isTaken = false;
	try {
		isTaken = (yield* run(() => mayEndCall({ staysInWorkspace: true }))) && (yield* run(mayLeaveForms));
	} finally {
		if (!isTaken) forgetSharedFiles(content.mediaUris);
	}
	if (isTaken) yield put(shareRequest(content));
}

function* handleShared({ content }: ReturnType<typeof shareRequest>): SagaIterator {
	try {
		yield* share(content);
	} catch (error) {
		log(error);
		yield* startUsually();
	}
}

/** Says nothing of a login that isn't this app's or is done already: a device may deliver the same link twice. */
function* finishExternalLogin({ type, credentialToken, credentialSecret }: LinkOf<'login'>): SagaIterator {
	const host = takeExternalLogin(credentialToken);
	if (!host || isSignedInTo(host)) return yield* startUsually();
	// The system may have ended the app while the browser was in front, and it may stand at its first screen by now.
	const isOnTheWay = yield* appSelector(({ server }) => server.connecting);
	if (!currentWorkspace() && !isOnTheWay && !(yield* openLogin(host))) return;
	// Another workspace must not get what this one's login has brought.
	const workspace = currentWorkspace();
	if (workspace?.server !== host) return;
	if (type === 'saml') yield call(loginOAuthOrSso, { saml: true, credentialToken }, workspace);
	else if (credentialSecret) yield call(loginOAuthOrSso, { oauth: { credentialToken, credentialSecret } }, workspace);
}

function* openPlace({ host: address, token, ...room }: Omit<LinkOf<'room'>, 'kind'>): SagaIterator {
	const host = findNamedServer(address);
	if (yield* enterWorkspace({ host, token })) yield* openLinkedRoom(room, host);
}

/** Where nobody is signed in, the login takes it up, and so does the registration, which may be for invited people only. */
function* followInvitation({ host: address, token, invitation }: LinkOf<'invitation'>): SagaIterator {
	const host = findNamedServer(address);
	if (isSignedInTo(host)) {
		const isThere = (yield* enterWorkspace({ host, token })) && (yield* isSignedIn(host));
		if (isThere) yield put(inviteLinksRequest(invitation));
		return;
	}
	let isThere = false;
	try {
		yield put(inviteLinksSetToken(invitation, host));
		isThere = yield* enterWorkspace({ host, token });
	} finally {
		// The user has gone elsewhere, and no other workspace is to be asked for it.
		if (!isThere) yield put(inviteLinksClear());
	}
}

/** A room that is known here opens at once; only for any other one the workspace has to answer. */
function* openLinkedRoom(place: Pick<LinkOf<'room'>, 'path' | 'rid' | 'messageId'>, host: string): SagaIterator {
	const { path, rid, messageId } = place;
	if (!path && !rid) return;
	const { database } = connectedWorkspace();
	const screen = screenInFrontOrFirst();
	const stored: RoomItem | null = rid ? yield* run(getSubscriptionByRoomId, rid, database) : null;
	const item = stored ?? (yield* askForRoom({ path, rid }, host));
	yield call(waitForRooms);
	if (!item || currentWorkspace()?.server !== host || !screen.isFocused()) return;
	const [, , , jumpToThreadId] = path?.split('/') ?? [];
	yield call(goRoom, { item, jumpToMessageId: messageId, jumpToThreadId });
	// The session may have ended since the last time, which shows only now.
	if (stored && (yield* awaitLogin(host)) === 'renewed') yield* openLinkedRoom(place, host);
}

/** Tells the user when there is no such room for them. */
function* askForRoom(room: LinkedRoom, host: string): SagaIterator<RoomItem | null> {
	if (!(yield* isSignedIn(host))) return null;
	const workspace = connectedWorkspace();
	try {
		const item = yield* run(canOpenRoom, room, workspace);
		if (!item && workspace.isCurrent()) showErrorAlert(i18n.t('The_room_does_not_exist'), i18n.t('Room_not_found'));
		return item;
	} catch (error) {
		tellFailure(error, i18n.t('Workspace_unreachable'));
		return null;
	}
}

/** Tells the user when no login comes. */
function* isSignedIn(host: string): SagaIterator<boolean> {
	const outcome = yield* awaitLogin(host);
	if (outcome === 'late') showErrorAlert(i18n.t('Workspace_unreachable'), i18n.t('Oops'));
	return outcome === 'resumed' || outcome === 'renewed';
}

/**
 * Waits for the login that follows every connection. Who is signed out by the workspace instead is asked to sign in again,
 * and may take their time for it.
 */
function* awaitLogin(host: string): SagaIterator<'resumed' | 'renewed' | 'late' | 'none'> {
	const isReady = (state: RootState) => isInside(host)(state) && state.login.isAuthenticated && state.meteor.connected;
	const person = signedInPerson(host);
	const { isThere, left, late } = yield race({
		isThere: call(stays, host, isReady, person),
		left: take(LOGOUT),
		late: delay(LOGIN_LIMIT, true)
	});
	if (isThere) return 'resumed';
	if (late) return 'late';
	return left?.forcedByServer && (yield* stays(host, isReady, person)) ? 'renewed' : 'none';
}

function* handleAcceptedCall({ call: accepted }: ReturnType<typeof deepLinkingOpenCall>): SagaIterator {
	const { host, callId, username, voipAcceptFailed } = accepted;
	if (voipAcceptFailed) {
		resetVoipState();
		if (callId) terminateNativeCall(callId);
	}
	try {
		if (host) yield* openPlace({ host, path: voipAcceptFailed && username ? `direct/${username}` : undefined });
		else yield* startUsually();
	} catch (error) {
		log(error);
		yield* startUsually();
	}
	if (voipAcceptFailed) showToast(i18n.t('VoIP_Call_Issue'));
}

/** The user has pressed the notification of a conference call, or one of its buttons. */
function* handleClickCallPush({ params }: ReturnType<typeof deepLinkingClickCallPush>): SagaIterator {
	const host = findNamedServer(params.host);
	try {
		if (!host) yield* startUsually();
		else if (yield* enterWorkspace({ ...params, host })) yield* answerCall(params, host);
	} catch (error) {
		log(error);
		yield* startUsually();
	}
}

function* answerCall({ rid = '', callId = '', caller, event }: VideoConfPush, host: string): SagaIterator {
	const { database, isCurrent } = connectedWorkspace();
	const screen = screenInFrontOrFirst();
	const item = yield* run(getRoom, rid, database);
	yield call(waitForRooms);
	if (!isCurrent() || !screen.isFocused()) return;
	navigateToRoom({ item });
	if (!event || !(yield* isSignedIn(host))) return;
	// Whoever had to sign in again has a new session there.
	const workspace = connectedWorkspace();
	// The caller rings on until then.
	if (caller?._id) {
		tell({ callId, rid, uid: caller._id }, event === 'accept' ? 'accepted' : 'rejected', workspace).catch(log);
	}
	if (event === 'accept') yield call(videoConfJoin, callId, { cam: true, mic: false, fromPush: true }, workspace);
}
