/**
 * Calls for a conference from one person to another. The two apps tell each other by short messages who rings and who
 * answers: "call" and "accepted" again and again, "confirmed". Then the one who was called goes in, and the workspace
 * tells the caller to "join". Anybody may write such a message, so none is believed beyond what is known here or at the
 * workspace.
 */
import type { Action } from 'redux';
import type { SagaIterator } from 'redux-saga';
import { all, call, cancelled, delay, put, race, take, takeEvery } from 'redux-saga/effects';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { showErrorAlert, showErrorAlertWithEMessage } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { hideActionSheet } from '@/lib/signals/actionSheet';
import { showToast } from '@/lib/signals/toast';
import { withLimit } from '@/lib/waits/withLimit';
import { isInActiveVoipCall } from '@/media-signaling/callStore';
import { announce } from '@/platform/accessibility';
import { onPageClose } from '@/platform/window/pageClose';
import {
	notifyUser,
	videoConferenceCancel,
	videoConferenceInfo,
	videoConferenceStart
} from '@/server/calls/videoConference';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import { callJitsi, videoConfJoin, videoConfLeave } from '@/services/calls/videoConference';
import {
	type acceptCall as acceptAction,
	type cancelCall as cancelAction,
	clearVideoConfCalls,
	type handleVideoConfIncomingWebsocketMessages as messageAction,
	removeVideoConfCall,
	setCalling,
	setVideoConfCall,
	type initVideoCall as startAction
} from '@/store/actions/videoConf';
import { LOGIN, LOGOUT, VIDEO_CONF } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import type { VideoConfCall } from '@/store/types';
import { run } from './run';
import { guarded } from './takeLatest';

/** In milliseconds. */
const RING_INTERVAL = 3000;
/** A little less than the other side's banner shows. */
const RING_LIMIT = 27_000;
/** For what depends on the other side's next word, which may never come. */
const ANSWER_LIMIT = 30_000;
/** The caller's app answers by itself, but either side may just have changed networks. */
const CONFIRM_LIMIT = 20_000;
const ANNOUNCEMENT_DELAY = 1200;
/** How long a new connection may take until it brings what the others say. */
const SUBSCRIPTION_LIMIT = 3000;

/** Runs from one workspace to the next. A logout ends all calls at once: later the workspace wouldn't pass on a word. */
export function* root(): SagaIterator {
	while (true) {
		const { isLogout } = yield race({
			calls: call(followCalls),
			isLeft: take(VIDEO_CONF.CLEAR),
			isLogout: take(LOGOUT)
		});
		if (isLogout) yield put(clearVideoConfCalls());
	}
}

function* followCalls(): SagaIterator {
	yield all([
		takeEvery(VIDEO_CONF.HANDLE_INCOMING_WEBSOCKET_MESSAGES, guarded(handleVideoConfIncomingWebsocketMessages)),
		takeEvery(VIDEO_CONF.INIT_CALL, guarded(initCall)),
		takeEvery(VIDEO_CONF.CANCEL_CALL, guarded(cancelCall)),
		takeEvery(VIDEO_CONF.ACCEPT_CALL, guarded(acceptCall)),
		takeEvery(LOGIN.SUCCESS, guarded(catchUp))
	]);
}

/** What the other side has said while the connection was lost: the workspace knows what has become of the calls. */
function* catchUp(): SagaIterator {
	if (!(yield* appSelector(({ videoConf }) => videoConf.calls.length))) return;
	const workspace = connectedWorkspace();
	// From then on nothing more is missed.
	yield call(withLimit, workspace.client.ddp.whenSubscribed(), SUBSCRIPTION_LIMIT);
	for (const known of yield* appSelector(({ videoConf }) => videoConf.calls)) {
		const { status, endedAt } = yield* run(videoConferenceInfo, known.callId, workspace);
		if (endedAt !== undefined) yield* onDirectCallEnded(known);
		else if (known.isOwn && status) yield* onDirectCallJoined(known);
		else if (known.action === 'accepted') {
			yield call(tell, known, known.isOwn ? 'confirmed' : 'accepted', workspace);
		}
	}
}

const handlers: Readonly<Record<string, (message: Message) => SagaIterator>> = {
	call: onDirectCall,
	canceled: onDirectCallCanceled,
	accepted: onDirectCallAccepted,
	rejected: onDirectCallRejected,
	confirmed: onDirectCallConfirmed,
	join: onDirectCallJoined,
	end: onDirectCallEnded
};

type Message = Pick<VideoConfCall, 'callId' | 'rid' | 'uid'>;

function* handleVideoConfIncomingWebsocketMessages({ data }: ReturnType<typeof messageAction>): SagaIterator {
	const { action, params } = data.action;
	const { callId, rid, uid } = params;
	if (callId && rid && uid && Object.hasOwn(handlers, action)) yield* handlers[action]?.(params) ?? [];
}

/** By their ids. Whoever rings on hasn't heard of it, and is told again, as of an acceptance. */
const declined = new Map<string, Message>();

/** One ring at a time. The caller repeats it, so one that comes at a bad moment isn't lost. */
function* onDirectCall({ callId, rid }: Message): SagaIterator {
	const workspace = connectedWorkspace();
	const refused = declined.get(callId);
	if (refused) return yield call(tell, refused, 'rejected', workspace);
	const known = yield* findCall(callId);
	if (known?.action === 'accepted' && !known.isOwn) return yield call(tell, known, 'accepted', workspace);
	if (!(yield* mayRing(callId))) return;
	const request = videoConferenceInfo(callId, workspace);
	const { answer }: { answer?: Awaited<typeof request> } = yield race({
		answer: call(() => request),
		// The caller may have thought better of it by then.
		isOver: take(isEndOf(callId))
	});
	if (!answer) return;
	const { type, status, createdBy, ...info } = answer;
	const uid = createdBy?._id;
	if (type !== 'direct' || status || info.rid !== rid || !uid || uid === workspace.user.id) return;
	if (!(yield* mayRing(callId))) return;

	yield put(setVideoConfCall({ callId, rid, uid, action: 'call' }));
	// The caller's word that it is over may get lost, and nobody else could ring then.
	const { late } = yield race({ answered: call(untilLeft, callId, 'call'), late: delay(ANSWER_LIMIT, true) });
	if (late) yield put(removeVideoConfCall({ callId }));
}

const isEndOf =
	(callId: string) =>
	(action: Action<string> & Partial<Pick<ReturnType<typeof messageAction>, 'data'>>): boolean => {
		const message = action.type === VIDEO_CONF.HANDLE_INCOMING_WEBSOCKET_MESSAGES && action.data?.action;
		return !!message && message.params.callId === callId && (message.action === 'canceled' || message.action === 'end');
	};

function* mayRing(callId: string): SagaIterator<boolean> {
	const { app, videoConf } = yield* appSelector(state => state);
	const isTaken = videoConf.calls.some(one => one.callId === callId || one.action === 'call');
	return app.foreground && !isTaken && !isInActiveVoipCall();
}

function* onDirectCallCanceled({ callId }: Message): SagaIterator {
	const ring = yield* findCall(callId);
	if (!ring || ring.isOwn) return;
	yield put(removeVideoConfCall(ring));
	if (ring.action === 'accepted') return showToast(i18n.t('Missed_call'));
	// Behind what a screen reader says about the banner that goes.
	yield delay(ANNOUNCEMENT_DELAY);
	announce(i18n.t('Call_was_canceled_before_being_answered'));
}

function* onDirectCallAccepted({ callId }: Message): SagaIterator {
	const own = yield* findCall(callId);
	if (!own?.isOwn) return;
	// Both have rung, and both have accepted. On either side the same call wins.
	const theirs = yield* appSelector(({ videoConf }) =>
		videoConf.calls.find(({ isOwn, uid, action }) => !isOwn && uid === own.uid && action === 'accepted')
	);
	if (theirs && theirs.callId < callId) return;
	if (theirs) yield put(removeVideoConfCall(theirs));
	yield put(setVideoConfCall({ ...own, action: 'accepted' }));
	yield call(tell, own, 'confirmed', connectedWorkspace());
}

function* onDirectCallRejected({ callId }: Message): SagaIterator {
	const own = yield* findCall(callId);
	if (!own?.isOwn) return;
	yield* forget(own);
	withdraw(own, connectedWorkspace());
	showToast(i18n.t('Call_rejected'));
}

function* onDirectCallConfirmed({ callId }: Message): SagaIterator {
	const ring = yield* findCall(callId);
	if (!ring) return;
	yield* forget(ring);
	if (ring.action === 'accepted') yield* enter(ring);
}

function* onDirectCallJoined({ callId }: Message): SagaIterator {
	const ring = yield* findCall(callId);
	if (!ring || ring.action === 'call') return;
	yield* forget(ring);
	yield* enter(ring);
}

function* onDirectCallEnded({ callId }: Message): SagaIterator {
	const ring = yield* findCall(callId);
	if (ring) yield* forget(ring);
}

function* initCall({ payload }: ReturnType<typeof startAction>): SagaIterator {
	const { rid, direct, cam, mic } = payload;
	if (isInActiveVoipCall()) return showErrorAlert(i18n.t('VoIP_Already_In_Call'));
	// A second press on the button.
	if (yield* appSelector(({ videoConf }) => videoConf.calling)) return;
	yield put(setCalling(true));
	try {
		const workspace = connectedWorkspace();
		if (!workspace.isAtLeast('5.0.0')) {
			hideActionSheet();
			const room = yield* run(getSubscriptionByRoomId, rid, workspace.database);
			if (room) yield call(callJitsi, { room, cam });
		} else {
			const begun = yield* begin(rid, workspace);
			if (!begun) return;
			const { callId, type, calleeId: uid } = begun;
			if (direct && type === 'direct' && uid) {
				return yield* callUser({ callId, rid, uid, cam, mic, action: 'calling', isOwn: true }, workspace);
			}
			enterFromSheet({ callId, cam, mic });
		}
		yield put(setCalling(false));
	} catch (error) {
		yield put(setCalling(false));
		log(error);
		showErrorAlertWithEMessage(error, undefined, i18n.t('error-init-video-conf'));
	}
}

/** Nothing when the user has thought better of it. What the workspace begins nevertheless is over at once. */
function* begin(rid: string, workspace: ConnectedWorkspace): SagaIterator<Begun | null> {
	const request = videoConferenceStart(rid, workspace);
	const { answer }: { answer?: Awaited<typeof request> } = yield race({
		answer: call(() => request),
		cancelled: take(isOwnCancel)
	});
	if (answer?.data) return answer.data;
	if (answer) throw new Error('The conference has not begun');
	request.then(({ data }) => data && videoConferenceCancel(data.callId, workspace)).catch(log);
	return null;
}

type Begun = NonNullable<Awaited<ReturnType<typeof videoConferenceStart>>['data']>;

const isOwnCancel = (action: Action<string> & { payload?: { callId?: string } }): boolean =>
	action.type === VIDEO_CONF.CANCEL_CALL && !action.payload?.callId;

/** Rings until somebody answers or the user gives up. */
function* callUser(own: VideoConfCall, workspace: ConnectedWorkspace): SagaIterator {
	const { callId } = own;
	// Nobody would answer any more.
	const stop = onPageClose(() => withdraw(own, workspace));
	try {
		yield put(setVideoConfCall(own));
		yield race([call(ring, own), call(untilLeft, callId, 'calling'), delay(RING_LIMIT)]);
		yield race([call(untilLeft, callId, 'accepted'), delay(ANSWER_LIMIT)]);
	} catch (error) {
		log(error);
		showErrorAlertWithEMessage(error, undefined, i18n.t('error-init-video-conf'));
	} finally {
		stop();
		// The user goes on to another workspace.
		if (yield cancelled()) withdraw(own, workspace);
	}
	if (!(yield* findCall(callId))) return;
	yield* forget(own);
	withdraw(own, workspace);
}

function* ring(own: VideoConfCall): SagaIterator {
	while (true) {
		// One that is lost with the connection is followed by the next.
		if (isLoginReady()) yield call(ringOnce, own);
		yield delay(RING_INTERVAL);
	}
}

async function ringOnce(own: VideoConfCall): Promise<void> {
	try {
		await tell(own, 'call', connectedWorkspace());
	} catch (error) {
		// A refusal would only come again.
		if (!(error instanceof Error)) throw error;
		log(error);
	}
}

/** Without the id of a call the one that the user has placed ends, else a ring is declined. */
function* cancelCall({ payload }: ReturnType<typeof cancelAction>): SagaIterator {
	const { callId } = payload;
	if (!callId) return yield* endOwnCall();
	const found = yield* findCall(callId);
	if (!found || found.isOwn) return;
	declined.set(callId, found);
	yield put(removeVideoConfCall(found));
	yield call(tell, found, 'rejected', connectedWorkspace());
}

function* acceptCall({ payload }: ReturnType<typeof acceptAction>): SagaIterator {
	const { callId } = payload;
	const found = yield* findCall(callId);
	if (found?.action !== 'call') return;
	if (isInActiveVoipCall()) return showErrorAlert(i18n.t('VoIP_Already_In_Call'));
	// The two may have rung each other up at the same time, and the other one may accept as well. Nobody else rings on.
	const own = yield* findOwnCall();
	if (own?.uid !== found.uid) yield* endOwnCall();
	else if (own.action === 'accepted') return yield put(removeVideoConfCall(found));
	yield put(setVideoConfCall({ ...found, ...payload, action: 'accepted' }));
	const { late } = yield race({
		answered: call(untilLeft, callId, 'accepted'),
		saying: call(sayAccepted, found),
		late: delay(CONFIRM_LIMIT, true)
	});
	if (!late) return;
	yield put(removeVideoConfCall(found));
	yield* endOwnCall();
	showToast(i18n.t('Missed_call'));
}

/** Again and again: the caller confirms each time, and either word may get lost with a connection. */
function* sayAccepted(ring: VideoConfCall): SagaIterator {
	const workspace = connectedWorkspace();
	while (true) {
		// The next login says it as well.
		if (isLoginReady()) tell(ring, 'accepted', workspace).catch(log);
		yield delay(RING_INTERVAL);
	}
}

const findOwnCall = () => appSelector(({ videoConf }) => videoConf.calls.find(({ isOwn }) => isOwn));

/** However far it has come. */
function* endOwnCall(): SagaIterator {
	const own = yield* findOwnCall();
	if (own) yield put(removeVideoConfCall(own));
	yield put(setCalling(false));
	if (own) withdraw(own, connectedWorkspace());
}

const findCall = (callId: string) => appSelector(({ videoConf }) => videoConf.calls.find(one => one.callId === callId));

/** Waits for as long as the call is in this state. */
function* untilLeft(callId: string, action: VideoConfCall['action']): SagaIterator {
	while ((yield* findCall(callId))?.action === action) yield take([VIDEO_CONF.SET, VIDEO_CONF.REMOVE]);
}

/** The call goes before `calling` does: the sheet cancels what is still there by then. */
function* forget(ended: VideoConfCall): SagaIterator {
	yield put(removeVideoConfCall(ended));
	if (!ended.isOwn) return;
	yield put(setCalling(false));
	hideActionSheet();
}

/** The user ends a call of their own, and waits for nobody to hear of it. */
function withdraw(own: VideoConfCall, workspace: ConnectedWorkspace): void {
	tell(own, 'canceled', workspace).catch(log);
	videoConferenceCancel(own.callId, workspace).catch(log);
}

/** What ends a call names whom it is for, all else who says it. */
export function tell({ callId, rid, uid }: Message, action: string, workspace: ConnectedWorkspace): Promise<unknown> {
	const isEnd = action === 'rejected' || action === 'canceled';
	const params = { uid: isEnd ? uid : (workspace.user.id ?? ''), rid, callId };
	return notifyUser(uid, { action, params }, workspace);
}

/** The sheet is still that of this call: closing it would have cancelled the call. */
function enterFromSheet({ callId, cam, mic }: Pick<VideoConfCall, 'callId' | 'cam' | 'mic'>): void {
	hideActionSheet();
	void videoConfJoin(callId, { cam, mic }, connectedWorkspace());
}

/** Goes in as the user has set camera and microphone, and out of a call of their own that still rings. */
function* enter({ callId, cam, mic, isOwn }: VideoConfCall): SagaIterator {
	yield* endOwnCall();
	const workspace = connectedWorkspace();
	const entry = videoConfJoin(callId, { cam, mic }, workspace);
	if (isOwn) return;
	// The caller may have given up at the same moment, and nobody else would come.
	const { isGivenUp } = yield race({ isGivenUp: take(isEndOf(callId)), isIn: delay(ANSWER_LIMIT) });
	if (!isGivenUp) return;
	yield call(() => entry);
	const { users = [], createdBy } = yield* run(videoConferenceInfo, callId, workspace);
	if (!users.some(({ _id }) => _id === createdBy?._id) && videoConfLeave(callId)) showToast(i18n.t('Missed_call'));
}
