/** Creates a discussion. The form that has asked for it shows the result. */
import type { SagaIterator } from 'redux-saga';
import { call, put, take } from 'redux-saga/effects';
import { events, logEvent } from '@/lib/log';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { createDiscussion as askForDiscussion } from '@/server/discussions';
import { storeCreatedRoom } from '@/services/rooms/storeCreatedRoom';
import {
	createDiscussionFailure,
	type createDiscussionRequest,
	createDiscussionSuccess
} from '@/store/actions/createDiscussion';
import { CREATE_DISCUSSION, LOGIN } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { takeLatest } from './takeLatest';

export function* createDiscussion() {
	yield takeLatest(CREATE_DISCUSSION.REQUEST, handleRequest);
}

function* handleRequest({ data }: ReturnType<typeof createDiscussionRequest>): SagaIterator {
	logEvent(events.CD_CREATE);
	try {
		if (!(yield* appSelector(state => state.login.isAuthenticated))) yield take(LOGIN.SUCCESS);
		const workspace = connectedWorkspace();
		const reply: Awaited<ReturnType<typeof askForDiscussion>> = yield call(askForDiscussion, data);
		if (!reply.success || !reply.discussion) {
			logEvent(events.CD_CREATE_F);
			yield put(createDiscussionFailure(reply));
			return;
		}
		const discussion = { ...reply.discussion, rid: reply.discussion._id };
		yield call(storeCreatedRoom, discussion, workspace.database);
		yield put(createDiscussionSuccess(discussion));
	} catch (error) {
		logEvent(events.CD_CREATE_F);
		yield put(createDiscussionFailure(error));
	}
}
