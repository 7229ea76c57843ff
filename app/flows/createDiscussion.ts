/** Creates a discussion. The form that has asked for it shows the result. */
import type { SagaIterator } from 'redux-saga';
import { call, put } from 'redux-saga/effects';
import { events, logEvent } from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { startDiscussion } from '@/services/rooms/startDiscussion';
import { storeCreatedRoom } from '@/services/rooms/storeCreatedRoom';
import {
	createDiscussionFailure,
	type createDiscussionRequest,
	createDiscussionSuccess
} from '@/store/actions/createDiscussion';
import { CREATE_DISCUSSION } from '@/store/actionTypes';
import { run } from './run';
import { takeLatest } from './takeLatest';
import { untilSignedIn } from './untilSignedIn';

export function* createDiscussion() {
	yield takeLatest(CREATE_DISCUSSION.REQUEST, handleRequest);
}

function* handleRequest({ data }: ReturnType<typeof createDiscussionRequest>): SagaIterator {
	logEvent(events.CD_CREATE);
	try {
		// Asked for inside the try, so that an error thrown here also ends in a failure action and
		// doesn't leave the form without an answer.
		const workspace = connectedWorkspace();
		yield* untilSignedIn(workspace);
		const reply = yield* run(startDiscussion, data, workspace);
		// A call can come back without having made a discussion. The whole reply then becomes the
		// error of the failure, as a thrown error does below.
		if (!reply.success || !reply.discussion) {
			logEvent(events.CD_CREATE_F);
			yield put(createDiscussionFailure(reply));
			return;
		}
		// Stored before the success is announced, so whoever reacts to it finds the room in the
		// database. An error while storing ends as a failure.
		yield call(storeCreatedRoom, reply.discussion, workspace.database);
		yield put(createDiscussionSuccess(reply.discussion));
	} catch (error) {
		logEvent(events.CD_CREATE_F);
		yield put(createDiscussionFailure(error));
	}
}
