/** Closes the gaps in a room's history, one at a time and in the order in which they were asked for. */
import { buffers, type Channel, type SagaIterator } from 'redux-saga';
import { actionChannel, call, put, take } from 'redux-saga/effects';
import { getMessageById } from '@/database/lookups/messages';
import log from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { getMoreMessages } from '@/services/messages/history/history';
import { roomHistoryFinished, type roomHistoryRequest } from '@/store/actions/room';
import { ROOM } from '@/store/actionTypes';
import { run } from './run';

type HistoryRequest = ReturnType<typeof roomHistoryRequest>;

export function* watchHistoryRequests(): SagaIterator {
	// Opened before the loop, so that a request dispatched while another gap is loading waits here
	// instead of being missed. The buffer grows as needed and drops none.
	const requests: Channel<HistoryRequest> = yield actionChannel(ROOM.HISTORY_REQUEST, buffers.expanding());
	while (true) {
		const { rid, t, loaderId }: HistoryRequest = yield take(requests);
		try {
			// Taken before the lookup, which gives the user time to select another workspace;
			// `isCurrent` is asked afterwards for that reason.
			const workspace = connectedWorkspace();
			const loaderItem = yield* run(getMessageById, loaderId, null, workspace.database);
			if (loaderItem && workspace.isCurrent()) yield call(getMoreMessages, { rid, t, loaderItem }, workspace);
		} catch (error) {
			log(error);
		}
		// Stands behind the `try`, so a failed load or an unknown id also leaves `historyLoaders`.
		yield put(roomHistoryFinished({ loaderId }));
	}
}
