/**
 * A workspace may say that it forces the screen lock when the user is inside already: its settings have come late, or
 * somebody has changed them.
 */
import type { SagaIterator } from 'redux-saga';
import { call, takeLeading } from 'redux-saga/effects';
import { beginLock } from '@/services/session/localAuthentication';
import { LOGIN, SETTINGS } from '@/store/actionTypes';
import { appSelector } from '@/store/appSelector';
import { guarded } from './takeLatest';

/** The end of a login counts too: it may have looked for a lock just before the settings came. */
export function* forcedLock(): SagaIterator {
	yield takeLeading([SETTINGS.ADD, SETTINGS.UPDATE, LOGIN.SUCCESS], guarded(lockFromNowOn));
}

function* lockFromNowOn(): SagaIterator {
	const { login, server, settings } = yield* appSelector(state => state);
	if (login.isAuthenticated && settings.Force_Screen_Lock) yield call(beginLock, server.server);
}
