/** What the user does to a room besides writing: typing notices, leaving, deleting, forwarding, paging through history. */
import { buffers, type Channel, type SagaIterator, type Task } from 'redux-saga';
import {
	actionChannel,
	call,
	cancel,
	delay,
	fork,
	put,
	race,
	spawn,
	take,
	takeLatest,
	throttle
} from 'redux-saga/effects';
import { getMessageById } from '@/database/lookups/messages';
import type { Message } from '@/database/models/workspace/Message';
import { showErrorAlert } from '@/helpers/alerts';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n from '@/i18n';
import type { EventName } from '@/lib/events';
import log, { events, logEvent } from '@/lib/log';
import { NavigationService, ROOMS_LIST } from '@/lib/navigationService';
import { showToast } from '@/lib/toast';
import { forwardLivechat } from '@/server/livechat';
import { emitTyping } from '@/server/messages';
import { deleteRoom, leaveRoom } from '@/server/rooms';
import { deleteTeam, leaveTeam } from '@/server/teams';
import type { Reply } from '@/server/users';
import { isLoginReady } from '@/services/connect';
import { getMoreMessages } from '@/services/messages/history';
import {
	type deleteRoom as deleteRoomAction,
	type forwardRoom,
	type leaveRoom as leaveRoomAction,
	removedRoom,
	roomHistoryFinished,
	type roomHistoryRequest,
	type userTyping
} from '@/store/actions/room';
import { ROOM } from '@/store/actionTypes';
import { ERoomType } from '@/store/enums';
import type { RoomToRemove } from '@/store/types';

/** A typing notice goes out no more often than this, and a user who writes nothing for a while has stopped typing. */
const TYPING_INTERVAL = 3000;
const TYPING_LIMIT = 5000;

/** How long the workspace may take to announce that the room is gone. */
const REMOVAL_LIMIT = 3000;

type Typing = ReturnType<typeof userTyping>;
type RoomRemoval = ReturnType<typeof leaveRoomAction | typeof deleteRoomAction>;
type HistoryRequest = ReturnType<typeof roomHistoryRequest>;

export function* room() {
	yield takeLatest(ROOM.USER_TYPING, stopTyping);
	yield throttle(TYPING_INTERVAL, ROOM.USER_TYPING, startTyping);
	yield takeLatest(ROOM.LEAVE, removeRoom, LEAVING);
	yield takeLatest(ROOM.DELETE, removeRoom, DELETING);
	yield takeLatest(ROOM.FORWARD, handleForwardRoom);
	yield fork(watchHistoryRequests);
}

/** Runs until the user has written nothing for a while, wherever that is. */
let idleTimer: Task | undefined;

function* startTyping({ rid, status, args }: Typing): SagaIterator {
	if (!status) return;
	notifyTyping(rid, true, args);
	if (idleTimer) yield cancel(idleTimer);
	idleTimer = yield spawn(function* () {
		yield delay(TYPING_LIMIT);
		notifyTyping(rid, false);
	});
}

function* stopTyping({ rid, status }: Typing): SagaIterator {
	if (status) return;
	notifyTyping(rid, false);
	if (idleTimer) yield cancel(idleTimer);
}

/** Without a connection the notice would wait for the next one and then be wrong. */
function notifyTyping(...notice: Parameters<typeof emitTyping>): void {
	if (isLoginReady()) emitTyping(...notice).catch(log);
}

type Kind = 'room' | 'team';

/** The two ways in which the user parts with a room; a team goes with those of its rooms that they have selected. */
interface Removal {
	readonly started: EventName;
	readonly failed: EventName;
	readonly room: (room: RoomToRemove) => Promise<Partial<Reply>>;
	readonly team: (team: RoomToRemove, selected?: readonly string[]) => Promise<Partial<Reply>>;
	readonly done: Record<Kind, string>;
	readonly doing: Record<Kind, string>;
}

const LEAVING: Removal = {
	started: events.RA_LEAVE,
	failed: events.RA_LEAVE_F,
	room: ({ rid, t }) => leaveRoom(rid, t),
	team: ({ teamId }, rooms) => leaveTeam({ teamId, rooms }),
	done: { room: 'Left_The_Room_Successfully', team: 'Left_The_Team_Successfully' },
	doing: { room: 'leaving_room', team: 'leaving_room' }
};

const DELETING: Removal = {
	started: events.RI_EDIT_DELETE,
	failed: events.RI_EDIT_DELETE_F,
	room: ({ rid, t }) => deleteRoom(rid, t),
	team: ({ teamId }, roomsToRemove) => deleteTeam({ teamId, roomsToRemove }),
	done: { room: 'Deleted_The_Room_Successfully', team: 'Deleted_The_Team_Successfully' },
	doing: { room: 'deleting_room', team: 'deleting_team' }
};

/** `leaveRoom` and `deleteRoom` mark the room, so that the user isn't told of a removal that they asked for. */
function* removeRoom(removal: Removal, { room, roomType, selected }: RoomRemoval): SagaIterator {
	const kind = roomType === ERoomType.t ? 'team' : 'room';
	logEvent(removal.started);
	try {
		const reply: Partial<Reply> = yield call(removal[kind], room, selected);
		if (!reply.success) {
			yield put(removedRoom());
			return;
		}
	} catch (error) {
		logEvent(removal.failed);
		yield put(removedRoom());
		const action = i18n.t(removal.doing[kind]);
		showErrorAlert(ownerDuty(error) ?? i18n.t('There_was_an_error_while_action', { action }), i18n.t('Oops'));
		return;
	}

	NavigationService.popToTop(getIsMasterDetail());
	showToast(i18n.t(removal.done[kind]));
	const [announced]: [object?] = yield race([take(ROOM.REMOVED), delay(REMOVAL_LIMIT)]);
	if (!announced) yield put(removedRoom());
}

/** A room must not be left without an owner. */
function ownerDuty(error: unknown): string | undefined {
	const { data } = refusalOf(error);
	if (data?.errorType === 'error-you-are-last-owner') return i18n.t(data.errorType);
	return data?.error === 'last-owner-can-not-be-removed' ? i18n.t(data.error) : undefined;
}

function* handleForwardRoom({ transferData }: ReturnType<typeof forwardRoom>): SagaIterator {
	try {
		const isForwarded: boolean = yield call(forwardLivechat, transferData);
		if (isForwarded) {
			NavigationService.navigate(getIsMasterDetail() ? 'DrawerNavigator' : ROOMS_LIST);
			return;
		}
		showErrorAlert(i18n.t('No_available_agents_to_transfer'), i18n.t('Oops'));
	} catch (error) {
		const { reason, data } = refusalOf(error);
		showErrorAlert(reason ?? data?.error ?? '', i18n.t('Oops'));
	}
	yield put(removedRoom());
}

/** One at a time, in the order in which they were asked for. */
function* watchHistoryRequests(): SagaIterator {
	const requests: Channel<HistoryRequest> = yield actionChannel(ROOM.HISTORY_REQUEST, buffers.expanding());
	while (true) {
		const { rid, t, loaderId }: HistoryRequest = yield take(requests);
		try {
			const loaderItem: Message | null = yield call(getMessageById, loaderId);
			if (loaderItem) yield call(getMoreMessages, { rid, t, loaderItem });
		} catch (error) {
			log(error);
		}
		yield put(roomHistoryFinished({ loaderId }));
	}
}

interface ServerRefusal {
	/** Of a realtime call. */
	readonly reason?: string;
	/** Of a REST call. */
	readonly data?: { readonly error?: string; readonly errorType?: string };
}

/** A call that reached no server says neither. */
const refusalOf = (error: unknown): ServerRefusal => (error ?? {}) as ServerRefusal;
