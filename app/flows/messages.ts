/** Answers a message of a broadcast room to its author alone. */
import type { SagaIterator } from 'redux-saga';
import { call } from 'redux-saga/effects';
import { goRoom } from '@/services/rooms/goRoom';
import type { replyBroadcast } from '@/store/actions/messages';
import { MESSAGES } from '@/store/actionTypes';
import { SubscriptionType } from '@/store/enums';
import { takeLatest } from './takeLatest';

export function* messages() {
	yield takeLatest(MESSAGES.REPLY_BROADCAST, handleReplyBroadcast);
}

function* handleReplyBroadcast({ message }: ReturnType<typeof replyBroadcast>): SagaIterator {
	// The action knows no room id, so goRoom has to find or create the direct room by the author's
	// name. The message id goes along for the quotation.
	yield call(goRoom, {
		item: { t: SubscriptionType.DIRECT, search: true, username: message.u?.username },
		messageId: message.id
	});
}
