/** What happens at launch, up to the first screen. */
import type { SagaIterator } from 'redux-saga';
import { call, put } from 'redux-saga/effects';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import { getItem, removeItem } from '@/platform/storage/plainKeyValue';
import { hideBootSplash } from '@/platform/window/bootSplash';
import { getSortPreferences } from '@/services/rooms/sortPreferences';
import { findLastServer } from '@/services/session/storedSession';
import { turnRound } from '@/services/session/turnRound';
import { appReady, appStart } from '@/store/actions/app';
import { deepLinkingClickCallPush } from '@/store/actions/deepLinking';
import { setAllPreferences } from '@/store/actions/sortPreferences';
import { APP } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { RootEnum } from '@/store/enums';
import { videoConfPush } from '@/store/types';
import { run } from './run';
import { takeLatest } from './takeLatest';
import { unlockAndSelect } from './unlockAndSelect';

/** Where the device's own code leaves an answer to a conference call that came while the app wasn't running. */
const CALL_PUSH_KEY = 'pushNotification';

export function* init() {
	yield takeLatest(APP.INIT, restore);
	yield takeLatest(APP.START, start);
	yield takeLatest(APP.INIT_LOCAL_SETTINGS, initLocalSettings);
}

/** Takes up the last session. The screens come with the selection of its workspace, which goes on by itself. */
function* restore(): SagaIterator {
	try {
		const server = yield* run(findLastServer);
		if (server) yield* unlockAndSelect(server);
		else yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	} catch (error) {
		log(error);
		yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	}
	yield put(appReady());
	yield* answerCall();
}

function* answerCall(): SagaIterator {
	const push = yield* run(getItem, CALL_PUSH_KEY);
	if (!push) return;
	yield call(removeItem, CALL_PUSH_KEY);
	yield put(deepLinkingClickCallPush(checkOrThrow(videoConfPush, JSON.parse(push), 'Stored push')));
}

function* start(): SagaIterator {
	const { root } = yield* appSelector(state => state.app);
	// Without a user the device's language holds, but an earlier user's may have left its direction behind.
	if (root === RootEnum.ROOT_OUTSIDE && turnRound()) return;
	if (root !== RootEnum.ROOT_LOADING_SHARE_EXTENSION) yield call(hideBootSplash, { fade: false });
}

function* initLocalSettings() {
	const preferences = yield* run(getSortPreferences);
	yield put(setAllPreferences(preferences ?? {}));
}
