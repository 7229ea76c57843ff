/** Keeps the session for voice calls in step with what the user may do. */
import type { SagaIterator } from 'redux-saga';
import { call, race, take } from 'redux-saga/effects';
import { hasPermission } from '@/helpers/roomRights';
import log from '@/lib/log';
import { isInActiveVoipCall } from '@/media-signaling/callStore';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { LOGIN, LOGOUT, PERMISSIONS, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { run } from './run';
import { takeLatest } from './takeLatest';

/** Runs from one login to the next. */
export function* startVoipFork(): SagaIterator {
	yield* checkVoipPermission();
	yield race([call(watchPermissions), take([LOGOUT, LOGIN.SUCCESS, SERVER.SELECT_REQUEST])]);
}

function* watchPermissions(): SagaIterator {
	yield takeLatest([PERMISSIONS.SET, PERMISSIONS.UPDATE], checkVoipPermission);
}

function* checkVoipPermission(): SagaIterator {
	const { login, permissions } = yield* appSelector(state => state);
	const { id } = login.user;
	if (!id) return;
	try {
		const allowed = yield* run(hasPermission, [
			permissions['allow-internal-voice-calls'],
			permissions['allow-external-voice-calls']
		]);
		if (!allowed.includes(true)) {
			if (!isInActiveVoipCall()) void mediaSessionInstance.reset();
		} else if (!mediaSessionInstance.isStarted()) {
			mediaSessionInstance.init(id).catch(log);
		}
	} catch (error) {
		log(error);
	}
}
