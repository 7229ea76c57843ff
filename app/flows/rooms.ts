/** Fetches the user's rooms after every login and when they pull the list down, as far as these have changed. */
import { buffers, type Channel, type SagaIterator } from 'redux-saga';
import { actionChannel, call, delay, flush, put, race, take } from 'redux-saga/effects';
import { changeServer } from '@/database/changeRow';
import { getServerById } from '@/database/lookups/servers';
import { getRoomIds } from '@/database/lookups/subscriptions';
import log, { sxDiag } from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { withLimit } from '@/lib/waits/withLimit';
import { roomChanges, subscriptionChanges } from '@/server/calls/rooms';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { clearOldMessages } from '@/services/messages/history/clearOldMessages';
import { findMissed } from '@/services/rooms/missedNotifications';
import { lacksColumns, noteColumns } from '@/services/rooms/storedColumns';
import { expectRoomList, subscribeRooms } from '@/services/rooms/userStream';
import { notify } from '@/services/rooms/userStreamEvents';
import { getServerAdjustedDate } from '@/services/session/serverClock';
import { forgetRoomsSync } from '@/services/session/storedSession';
import { latestChange } from '@/services/workspace/updatedSince';
import { roomsFailure, roomsRefresh, type roomsRequest, roomsSuccess } from '@/store/actions/rooms';
import { APP_STATE, LOGOUT, ROOMS, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { run } from './run';

type RoomsRequest = ReturnType<typeof roomsRequest>;

/** How long a sync waits to hear of changes as they happen. */
const SUBSCRIPTION_LIMIT = 3000;

/**
 * One sync at a time. A request that comes during a sync brings another one after it: the connection may have been lost
 * meanwhile, and with it what the workspace has told.
 */
export function* rooms(): SagaIterator {
	const requests: Channel<RoomsRequest> = yield actionChannel(ROOMS.REQUEST, buffers.expanding<RoomsRequest>());
	let unfinished: RoomsRequest | undefined;
	/** Milliseconds until a sync that has failed is tried again. */
	let retry = 0;
	while (true) {
		// Coming back to the app or to the same workspace brings no new login as long as the connection has held.
		const comeBack = unfinished ? [take([APP_STATE.FOREGROUND, SERVER.SELECT_CANCEL])] : [];
		const again = retry ? [delay(retry)] : [];
		const [asked]: [RoomsRequest?] = yield race([take(requests), ...comeBack, ...again]);
		const request = merge([...(asked ? [asked] : []), ...(yield flush(requests))]) ?? unfinished;
		unfinished = undefined;
		const { isAuthenticated } = yield* appSelector(state => state.login);
		if (!request || !isAuthenticated) {
			retry = 0;
			yield put(roomsFailure(new Error('Nobody is signed in')));
			continue;
		}

		const outcome: { sync?: boolean; left?: { readonly type: string }; logout?: object } = yield race({
			sync: call(handleRoomsRequest, request),
			left: take([APP_STATE.BACKGROUND, SERVER.SELECT_REQUEST]),
			logout: take(LOGOUT)
		});
		sxDiag('rooms', `Race finished: reason=${Object.keys(outcome)[0]}`);
		if (outcome.left) unfinished = merge([request, ...(yield flush(requests))]);
		if (outcome.logout) {
			yield flush(requests);
			yield put(roomsFailure(new Error('Nobody is signed in')));
		}
		const hasFailed = outcome.sync === false;
		// A page behind others goes on: it tells of what has come in while the connection was lost.
		const isBehind = outcome.left?.type === APP_STATE.BACKGROUND;
		retry = hasFailed || isBehind ? retryDelay(retry) : 0;
		// The user hasn't asked for the next attempt, so it shows no sign of refreshing.
		if (hasFailed) unfinished = { ...request, params: { allData: false } };
	}
}

const merge = (requests: readonly RoomsRequest[]): RoomsRequest | undefined =>
	requests.find(({ params }) => params.allData) ?? requests[0];

/** The user has something to do first. */
const CLEARING_DELAY = 60_000;

/** Answers whether it went well. */
function* handleRoomsRequest({ params: { allData } }: RoomsRequest): SagaIterator<boolean> {
	try {
		if (allData) yield put(roomsRefresh());
		const workspace = connectedWorkspace();
		const { server } = workspace;
		const known = yield* run(getRoomIds, workspace.database);
		// Another address of the same host may have shared the database, and have emptied it.
		const isEmpty = !known.length;
		// The rooms are stored one part after the other. Should the app end meanwhile, all of them are fetched again.
		if (isEmpty) yield* run(forgetRoomsSync, server);
		void subscribeRooms(workspace);
		const rooms = expectRoomList();
		// Taken before anything is fetched, so that the next sync brings what changes from now on.
		const startedAt = yield* run(getServerAdjustedDate, server);
		const record = yield* run(getServerById, server);
		yield call(withLimit, workspace.client.ddp.whenSubscribed(), SUBSCRIPTION_LIMIT);
		const isWhole = allData || isEmpty || (yield* run(lacksColumns, workspace.database));
		const since = isWhole ? null : record?.roomsUpdatedAt;
		const [subscriptions, { update }] = yield* run(getRooms, workspace, since);
		const missed = since ? yield* run(findMissed, subscriptions.update, workspace.database) : [];
		yield* run(() =>
			rooms.storeList({
				subscriptions: subscriptions.update,
				rooms: update,
				removed: subscriptions.remove.map(({ _id }) => _id),
				// A list of all rooms names none that have ended.
				replaced: since ? [] : known
			})
		);
		// Whoever has the list before them sees it there.
		const { app, room } = yield* appSelector(state => state);
		if (app.background || room.subscribedRoom) for (const one of missed) void notify(one, workspace);
		const roomsUpdatedAt = startedAt ?? latestChange([...subscriptions.update, ...update]);
		if (roomsUpdatedAt) yield* run(() => changeServer(server, { roomsUpdatedAt }));
		yield call(noteColumns, workspace.database);
		yield put(roomsSuccess());
		workspace.later(CLEARING_DELAY, () => clearOldMessages(workspace).catch(log));
		return true;
	} catch (error) {
		yield put(roomsFailure(error));
		log(error);
		return false;
	}
}

/** All that has changed since then, or everything. */
function getRooms({ get }: ConnectedWorkspace, since?: Date | null) {
	const params = since ? { updatedSince: since.toISOString() } : {};
	return Promise.all([get('subscriptions.get', params, subscriptionChanges), get('rooms.get', params, roomChanges)]);
}
