/** Fetches the user's rooms after every login and when they pull the list, as far as they have changed. */
import type { SagaIterator } from 'redux-saga';
import { call, delay, put, race, take } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import database from '@/database/manager';
import type { Server } from '@/database/models/servers/Server';
import log, { sxDiag } from '@/lib/log';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { type ConnectedWorkspace, connectedWorkspace } from '@/services/connectedWorkspace';
import { getServerAdjustedDate } from '@/services/serverClock';
import { storeRoomChanges } from '@/services/storeRoomChanges';
import { holdRoomChanges, subscribeRooms } from '@/services/userStream';
import { roomsFailure, roomsRefresh, type roomsRequest, roomsSuccess } from '@/store/actions/rooms';
import { APP_STATE, LOGOUT, ROOMS, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';

type Request = ReturnType<typeof roomsRequest>;

const LIMIT = 30_000;

/** One sync at a time. Who asks during a sync gets its outcome. */
export function* rooms(): SagaIterator<void> {
	let interrupted: Request | undefined;
	while (true) {
		const action: Request | { readonly type: string } = yield take([
			ROOMS.REQUEST,
			...(interrupted ? [APP_STATE.FOREGROUND, SERVER.SELECT_CANCEL] : [])
		]);
		const request: Request | undefined = 'params' in action ? action : interrupted;
		interrupted = undefined;
		...
	}
}
