import { put, select, takeLatest } from 'redux-saga/effects';
import { appInit } from '@/store/actions/app';
import { DEEP_LINKING } from '@/store/actionTypes';
import type { RootState } from '@/store/rootReducer';

/** Links lead nowhere yet. One that launched the app starts it as usual; the running app stays where it is. */
export function* deepLinking() {
	yield takeLatest(DEEP_LINKING.OPEN, handleOpen);
}

function* handleOpen() {
	const { root }: RootState['app'] = yield select((state: RootState) => state.app);
	if (!root) yield put(appInit());
}
