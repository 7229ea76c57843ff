/** Answers a message of a broadcast room to its author alone. */
import type { SagaIterator } from 'redux-saga';
import { call } from 'redux-saga/effects';
import { getDMSubscriptionByUsername } from '@/database/lookups/subscriptions';
import { getIsMasterDetail } from '@/helpers/masterDetail';
import log from '@/lib/log';
import { goRoom } from '@/services/rooms/goRoom';
import type { replyBroadcast } from '@/store/actions/messages';
import { MESSAGES } from '@/store/actionTypes';
import { SubscriptionType } from '@/store/enums';
import { run } from './run';
import { takeLatest } from './takeLatest';

export function* messages() {
	yield takeLatest(MESSAGES.REPLY_BROADCAST, handleReplyBroadcast);
}

function* handleReplyBroadcast({ message }: ReturnType<typeof replyBroadcast>): SagaIterator {
	try {
		const username = message.u?.username;
		const conversation = yield* run(getDMSubscriptionByUsername, username);
		yield call(goRoom, {
			item: conversation ?? { t: SubscriptionType.DIRECT, search: true, username },
			messageId: message.id,
			isMasterDetail: getIsMasterDetail()
		});
	} catch (error) {
		log(error);
	}
}
