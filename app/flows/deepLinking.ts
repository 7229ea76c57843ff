/**
 * Opens what the user was led to from outside the app: a room, a message, an invitation, the end of an external login, a
 * call. Links may come from anybody.
 */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put, race, take } from 'redux-saga/effects';
import { getRoom, getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { showErrorAlert } from '@/helpers/alerts';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import { normalizeDeepLinkingServerHost } from '@/lib/addresses';
import type { DeepLinkingParams } from '@/lib/deepLinks';
import log from '@/lib/log';
import { waitForNavigationReady } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/toast';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { endCall } from '@/platform/telephony';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { notifyUser } from '@/server/videoConference';
import { videoConfJoin } from '@/services/calls/videoConference';
import { canOpenRoom } from '@/services/rooms/canOpenRoom';
import { goRoom, navigateToRoom, type RoomItem } from '@/services/rooms/goRoom';
import { takeExternalLoginToken } from '@/services/session/externalLoginToken';
import { loginOAuthOrSso } from '@/services/session/login';
import { isSignedInTo } from '@/services/session/storedSession';
import type { deepLinkingClickCallPush, deepLinkingOpen } from '@/store/actions/deepLinking';
import { inviteLinksRequest, inviteLinksSetToken } from '@/store/actions/inviteLinks';
import { DEEP_LINKING, LOGOUT } from '@/store/actionTypes';
import { enterWorkspace, startUsually, stays } from './enterWorkspace';
import { takeLatest } from './takeLatest';

const INVITE = 'invite/';

/** A workspace that hasn't signed the user in by then can't be asked for a room. */
const LOGIN_LIMIT = 15_000;

export function* deepLinking(): SagaIterator {
	yield takeLatest(DEEP_LINKING.OPEN, handleOpen);
	yield takeLatest(DEEP_LINKING.OPEN_VIDEO_CONF, handleClickCallPush);
}

function* handleOpen({ params }: ReturnType<typeof deepLinkingOpen>): SagaIterator {
	try {
		if (params.type === 'oauth' || params.type === 'saml') yield* finishExternalLogin(params);
		// In a link this is a text: only the app's own calls can say that they have failed.
		else if (params.voipAcceptFailed === true) yield* handleVoipAcceptFailed(params);
		else if (params.host) yield* openPlace(params, params.host);
		else {
			yield* startUsually();
			showErrorAlert(i18n.t('Link_leads_nowhere'), i18n.t('Oops'));
		}
	} catch (error) {
		log(error);
		yield* startUsually();
	}
}

/** Says nothing of a login that isn't this app's or is done already: a device may deliver the same link twice. */
function* finishExternalLogin({ type, credentialToken, credentialSecret }: DeepLinkingParams): SagaIterator {
	yield* startUsually();
	if (!credentialToken || !takeExternalLoginToken(credentialToken)) return;
	if (type === 'saml') yield call(loginOAuthOrSso, { saml: true, credentialToken });
	else if (credentialSecret) yield call(loginOAuthOrSso, { oauth: { credentialToken, credentialSecret } });
}

function* openPlace(params: DeepLinkingParams, address: string): SagaIterator {
	const host = normalizeDeepLinkingServerHost(address);
	const invitation = !params.rid && params.path?.startsWith(INVITE) ? params.path.slice(INVITE.length) : null;
	if (invitation && !isSignedInTo(host)) {
		// The login takes it up, and so does the registration, which may be for invited people only.
		yield put(inviteLinksSetToken(invitation));
		yield* enterWorkspace({ ...params, host });
	} else if (yield* enterWorkspace({ ...params, host })) {
		if (!invitation) yield* openLinkedRoom(params);
		else if (yield* isSignedIn()) yield put(inviteLinksRequest(invitation));
	}
}

/** A room that is known here opens at once; only for any other one the workspace has to answer. */
function* openLinkedRoom({ path, rid, messageId }: DeepLinkingParams): SagaIterator {
	if (!path && !rid) return;
	const workspace = connectedWorkspace();
	let item: RoomItem | null = rid ? yield call(getSubscriptionByRoomId, rid, workspace.database) : null;
	if (!item && (yield* isSignedIn())) item = yield call(canOpenRoom, { rid, path }, workspace);
	yield call(waitForNavigationReady);
	if (!workspace.isCurrent()) return;
	if (!item) {
		showErrorAlert(i18n.t('The_room_does_not_exist'), i18n.t('Room_not_found'));
		return;
	}
	const [, , , jumpToThreadId] = path?.split('/') ?? [];
	const isMasterDetail = getIsMasterDetail();
	yield call(goRoom, { item, isMasterDetail, jumpToMessageId: messageId, jumpToThreadId });
}

/** Waits for the login that follows every connection. Tells the user when none comes. */
function* isSignedIn(): SagaIterator<boolean> {
	const { server } = connectedWorkspace();
	const { isThere, late } = yield race({
		isThere: call(stays, server, ({ login }) => login.isAuthenticated),
		left: take(LOGOUT),
		late: delay(LOGIN_LIMIT, true)
	});
	if (late) showErrorAlert(i18n.t('Workspace_unreachable'), i18n.t('Oops'));
	return Boolean(isThere);
}

/** The device has taken a voice call that the app then couldn't answer. */
function* handleVoipAcceptFailed({ callId, host, username, ...params }: DeepLinkingParams): SagaIterator {
	mediaSessionInstance.reset();
	if (callId) endCall(callId);
	const path = username ? `direct/${username}` : params.path;
	if (host) yield* openPlace({ ...params, path }, host);
	else yield* startUsually();
	showToast(i18n.t('VoIP_Call_Issue'));
}

/** The user has pressed the notification of a conference call, or one of its buttons. */
function* handleClickCallPush({ params }: ReturnType<typeof deepLinkingClickCallPush>): SagaIterator {
	const { rid = '', callId = '', caller, event } = params;
	const host = normalizeDeepLinkingServerHost(params.host);
	if (!host || !(yield* enterWorkspace({ ...params, host }))) return;
	const workspace = connectedWorkspace();
	const item: Subscription = yield call(getRoom, rid, workspace.database);
	yield call(waitForNavigationReady);
	if (!workspace.isCurrent()) return;
	navigateToRoom({ item, isMasterDetail: getIsMasterDetail() });
	if (event === 'accept') yield call(videoConfJoin, callId, { cam: true, mic: false });
	else if (event === 'decline' && caller?._id && (yield* isSignedIn())) {
		yield call(notifyUser, caller._id, { action: 'rejected', params: { uid: caller._id, rid, callId } });
	}
}
