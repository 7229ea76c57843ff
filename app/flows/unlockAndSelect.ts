import type { SagaIterator } from 'redux-saga';
import { call, put } from 'redux-saga/effects';
import { getServerById } from '@/database/lookups/servers';
import { localAuthenticate } from '@/services/session/localAuthentication';
import { selectServerRequest } from '@/store/actions/server';
import { run } from './run';
import { getServerInfoSaga } from './serverRecord';

/** Nothing of a workspace is loaded before the user has passed its screen lock. Fails when the workspace isn't known. */
export function* unlockAndSelect(server: string, { changeServer = false } = {}): SagaIterator {
	yield call(localAuthenticate, server);
	const record = yield* run(getServerById, server);
	if (!record) throw new Error('Server not found');
	// One whose record was lost has yet to say which calls it knows.
	const { version } = record.version ? record : ((yield* getServerInfoSaga({ server, raiseError: false })) ?? record);
	yield put(selectServerRequest(server, version ?? '', true, changeServer));
}
