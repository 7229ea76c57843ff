/** Keeps the session for voice calls in step with what the user may do. */
import type { SagaIterator } from 'redux-saga';
import { call, race, take } from 'redux-saga/effects';
import { isPermitted } from '@/helpers/roomRights';
import log from '@/lib/log';
import { isInActiveVoipCall } from '@/media-signaling/callStore';
import { mediaSessionInstance } from '@/media-signaling/mediaSession';
import { LOGIN, LOGOUT, PERMISSIONS, SERVER } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { CALL_PERMISSIONS } from '@/store/permissionNames';
import { takeLatest } from './takeLatest';

/** Runs from one login to the next. */
export function* startVoipFork(): SagaIterator {
	// Permissions already in the store bring no new action, so they are checked once before the
	// watching starts.
	yield* checkVoipPermission();
	// The first of these actions wins the race, which cancels the watching.
	yield race([call(watchPermissions), take([LOGOUT, LOGIN.SUCCESS, SERVER.SELECT_REQUEST])]);
}

function* watchPermissions(): SagaIterator {
	yield takeLatest([PERMISSIONS.SET, PERMISSIONS.UPDATE], checkVoipPermission);
}

function* checkVoipPermission(): SagaIterator {
	const { login, permissions } = yield* appSelector(state => state);
	const { id, roles } = login.user;
	if (!id) return;
	const isAllowed = CALL_PERMISSIONS.some(name => isPermitted(permissions[name], roles));
	// Permission updates may come repeatedly, and a session that runs already isn't started twice.
	// Nobody waits for the start, so its failure is only logged.
	if (isAllowed && !mediaSessionInstance.isStarted()) mediaSessionInstance.init(id).catch(log);
	// Losing the permission doesn't cut off an active call: the session then stays until a later
	// check finds none.
	if (!isAllowed && !isInActiveVoipCall()) void mediaSessionInstance.reset();
}
