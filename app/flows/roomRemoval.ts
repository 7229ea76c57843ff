/** Parts the user with a room: they leave it, delete it, or hand a customer's chat on to somebody else. */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put, race, take, takeEvery } from 'redux-saga/effects';
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import i18n, { type MessageKey } from '@/i18n';
import type { EventName } from '@/lib/events';
import { events, logEvent } from '@/lib/log';
import { NavigationService, screenInFront } from '@/lib/navigation/navigationService';
import { coverWhenLate, withLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import { forwardLivechat } from '@/server/calls/livechat';
import type { Reply } from '@/server/calls/reply';
import { deleteRoom, leaveRoom } from '@/server/calls/rooms';
import { deleteTeam, leaveTeam } from '@/server/calls/teams';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { setGoingAlong } from '@/services/rooms/announceRemoval';
import { goToRoomsList } from '@/services/rooms/goRoom';
import { tellUnlessGone } from '@/services/rooms/tellUnlessGone';
import { mayPartWithChat } from '@/services/rooms/undelivered';
import {
	type deleteRoom as deleteRoomAction,
	type forwardRoom,
	type leaveRoom as leaveRoomAction,
	removedRoom
} from '@/store/actions/room';
import { ROOM, SERVER } from '@/store/actionTypes';
import { toCallFailure } from '@/store/callFailure';
import { ERoomType } from '@/store/enums';
import type { RoomToRemove } from '@/store/types';
import { run } from './run';
import { takeLatest } from './takeLatest';

type RoomRemoval = ReturnType<typeof leaveRoomAction | typeof deleteRoomAction>;

/** How long the workspace may take to announce that the room is gone. */
const REMOVAL_LIMIT = 3000;

export function* roomRemoval() {
	yield takeLatest(ROOM.LEAVE, untilLeft(removeWithSelected), LEAVING);
	yield takeLatest(ROOM.DELETE, untilLeft(removeWithSelected), DELETING);
	// The agent may have gone on to the next chat, and hears of each.
	yield takeEvery(ROOM.FORWARD, untilLeft(handleForwardRoom));
}

/** Whoever goes on to another workspace hears no more of it, and stays on the screen that they open there. */
const untilLeft = <Args extends unknown[]>(handler: (...args: Args) => SagaIterator) =>
	function* (...args: Args): SagaIterator {
		const { left } = yield race({ done: call(handler, ...args), left: take(SERVER.SELECT_REQUEST) });
		if (left) yield put(removedRoom());
	};

type Kind = 'room' | 'team';

/** The two ways in which the user parts with a room; a team goes with those of its rooms that they have selected. */
interface Removal {
	readonly started: EventName;
	readonly failed: EventName;
	readonly room: (room: RoomToRemove, workspace: ConnectedWorkspace) => Promise<Partial<Reply>>;
	readonly team: (
		team: RoomToRemove,
		workspace: ConnectedWorkspace,
		selected?: readonly string[]
	) => Promise<Partial<Reply>>;
	readonly done: Record<Kind, MessageKey>;
}

const LEAVING: Removal = {
	started: events.RA_LEAVE,
	failed: events.RA_LEAVE_F,
	room: ({ rid, t }, workspace) => leaveRoom(rid, t, workspace),
	team: ({ teamId }, workspace, rooms) => leaveTeam({ teamId, rooms }, workspace),
	done: { room: 'Left_The_Room_Successfully', team: 'Left_The_Team_Successfully' }
};

const DELETING: Removal = {
	started: events.RI_EDIT_DELETE,
	failed: events.RI_EDIT_DELETE_F,
	room: ({ rid, t }, workspace) => deleteRoom(rid, t, workspace),
	team: ({ teamId }, workspace, roomsToRemove) => deleteTeam({ teamId, roomsToRemove }, workspace),
	done: { room: 'Deleted_The_Room_Successfully', team: 'Deleted_The_Team_Successfully' }
};

/** Those that are selected with a team go along, even when the answer says nothing of it or never came. */
function* removeWithSelected(removal: Removal, action: RoomRemoval): SagaIterator {
	const forget = setGoingAlong([...(action.selected ?? [])]);
	try {
		yield* removeRoom(removal, action);
	} finally {
		forget();
	}
}

/** `leaveRoom` and `deleteRoom` mark the room, so that the user isn't told of a removal that they asked for. */
function* removeRoom(removal: Removal, { room, roomType, selected }: RoomRemoval): SagaIterator {
	const workspace = connectedWorkspace();
	const kind = roomType === ERoomType.t ? 'team' : 'room';
	const screen = screenInFront();
	logEvent(removal.started);
	try {
		const reply = yield* run(withLoadingOverlay, removal[kind](room, workspace, selected));
		if (!reply.success) {
			yield put(removedRoom());
			return;
		}
	} catch (error) {
		logEvent(removal.failed);
		yield put(removedRoom());
		// Also rooms that the user isn't in can be deleted.
		if (removal === LEAVING) yield* run(tellUnlessGone, error, room.rid, workspace, { words: ownerDuty(error) });
		else tellFailure(error);
		return;
	}

	if (screen.isFocused()) NavigationService.popToTop(getIsMasterDetail());
	showToast(i18n.t(removal.done[kind]));
	const [announced]: [object?] = yield race([take(ROOM.REMOVED), delay(REMOVAL_LIMIT)]);
	if (!announced) yield put(removedRoom());
}

/** A room must not be left without an owner. */
function ownerDuty(error: unknown): string | undefined {
	const { data } = toCallFailure(error);
	if (data?.errorType === 'error-you-are-last-owner') return i18n.t(data.errorType);
	return data?.error === 'last-owner-can-not-be-removed' ? i18n.t(data.error) : undefined;
}

function* handleForwardRoom({ rid, transferData }: ReturnType<typeof forwardRoom>): SagaIterator {
	const workspace = connectedWorkspace();
	const screen = screenInFront();
	try {
		const isWanted = yield* run(mayPartWithChat, rid, workspace);
		if (isWanted && (yield* run(coverWhenLate, forwardLivechat(transferData, workspace)))) {
			if (screen.isFocused()) goToRoomsList();
			return;
		}
		if (isWanted) showErrorAlert(i18n.t('No_available_agents_to_transfer'), i18n.t('Oops'));
	} catch (error) {
		yield* run(tellUnlessGone, error, rid, workspace);
	}
	yield put(removedRoom());
}
