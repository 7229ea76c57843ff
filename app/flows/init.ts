/** What happens at launch, up to the first screen. */
import { call, put, select, takeLatest } from 'redux-saga/effects';
import { hideBootSplash } from '@/platform/bootSplash';
import { getSortPreferences } from '@/services/sortPreferences';
import { appReady, appStart } from '@/store/actions/app';
import { setAllPreferences } from '@/store/actions/sortPreferences';
import { APP } from '@/store/actionTypes';
import { RootEnum } from '@/store/enums';
import type { RootState } from '@/store/rootReducer';
import type { SortPreferencesState } from '@/store/types';

export function* init() {
	yield takeLatest(APP.INIT, restore);
	yield takeLatest(APP.START, start);
	yield takeLatest(APP.INIT_LOCAL_SETTINGS, initLocalSettings);
}

/** No session is stored yet that could be taken up again, so every launch begins outside. */
function* restore() {
	yield put(appStart({ root: RootEnum.ROOT_OUTSIDE }));
	yield put(appReady());
}

function* start() {
	const root: RootState['app']['root'] = yield select((state: RootState) => state.app.root);
	if (root !== RootEnum.ROOT_LOADING_SHARE_EXTENSION) yield call(hideBootSplash, { fade: false });
}

function* initLocalSettings() {
	const preferences: Partial<SortPreferencesState> | null = yield call(getSortPreferences);
	yield put(setAllPreferences(preferences ?? {}));
}
