/** Fetches the customers' chats that wait, whenever the agent comes on duty or signs in anew. */
import { buffers, type Channel, type SagaIterator } from 'redux-saga';
import { actionChannel, delay, flush, put } from 'redux-saga/effects';
import log from '@/lib/log';
import { retryDelay } from '@/lib/waits/retryDelay';
import { getInquiriesQueued, getRoutingConfig } from '@/server/calls/livechat';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isOmnichannelStatusAvailable, subscribeInquiry } from '@/services/omnichannel/queue';
import {
	inquiryFailure,
	type inquiryQueueAdd,
	type inquiryQueueRemove,
	type inquiryQueueUpdate,
	inquirySetEnabled,
	inquirySuccess
} from '@/store/actions/inquiry';
import { INQUIRY, LOGOUT, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { getUserSelector } from '@/store/selectors';
import type { Inquiry } from '@/store/types';
import { run } from './run';
import { takeLatestUntil } from './takeLatest';

type QueueChange = ReturnType<typeof inquiryQueueAdd | typeof inquiryQueueUpdate | typeof inquiryQueueRemove>;

/** Who goes off duty or to another workspace meanwhile gets no queue. */
export function* inquiries(): SagaIterator {
	yield takeLatestUntil(INQUIRY.REQUEST, [INQUIRY.RESET, SERVER.LEAVE, LOGOUT], handleRequest);
}

/** Before it is tried again. */
const PAUSES = { first: 2000, longest: 300_000 };

/** An agent who is on duty would wait for customers in vain if nobody asked again. */
function* handleRequest(): SagaIterator {
	for (let pause = retryDelay(0, PAUSES); !(yield* isQueueReady()); pause = retryDelay(pause, PAUSES))
		yield delay(pause);
}

function* isQueueReady(): SagaIterator<boolean> {
	try {
		const workspace = connectedWorkspace();
		const config = yield* run(getRoutingConfig, workspace);
		const { statusLivechat } = yield* appSelector(getUserSelector);
		const isEnabled = config?.showQueue === true && isOmnichannelStatusAvailable(statusLivechat);
		if (isEnabled) yield* fetchQueue(workspace);
		yield put(inquirySetEnabled(isEnabled));
		if (!isEnabled) return true;
		yield* run(subscribeInquiry, workspace);
		// What has changed before the subscription counted was told to nobody.
		yield* fetchQueue(workspace);
		return true;
	} catch (error) {
		log(error);
		yield put(inquiryFailure(error));
		return false;
	}
}

function* fetchQueue(workspace: ConnectedWorkspace): SagaIterator {
	const types = [INQUIRY.QUEUE_ADD, INQUIRY.QUEUE_UPDATE, INQUIRY.QUEUE_REMOVE];
	const changes: Channel<QueueChange> = yield actionChannel(types, buffers.expanding<QueueChange>());
	try {
		const queued = yield* run(getInquiriesQueued, workspace);
		const later: QueueChange[] = yield flush(changes);
		if (queued) yield put(inquirySuccess(later.reduce(withChange, queued)));
	} finally {
		changes.close();
	}
}

/** The list may be older than what was told while it was on its way. */
function withChange(queued: readonly Inquiry[], change: QueueChange): readonly Inquiry[] {
	if ('inquiryId' in change) return queued.filter(({ _id }) => _id !== change.inquiryId);
	const { inquiry } = change;
	return queued.some(({ _id }) => _id === inquiry._id)
		? queued.map(one => (one._id === inquiry._id ? inquiry : one))
		: [...queued, inquiry];
}
