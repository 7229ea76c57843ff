import { applyMiddleware, legacy_createStore } from 'redux';
import createSagaMiddleware from 'redux-saga';
import UserPreferences from '@/database/userPreferences';
import { appInit, appInitLocalSettings } from '@/store/actions/app';
import { deepLinkingOpen } from '@/store/actions/deepLinking';
import { DisplayMode, RootEnum, SortBy } from '@/store/enums';
import { rootReducer } from '@/store/rootReducer';
import { root } from './root';

function startFlows() {
	const flows = createSagaMiddleware();
	const store = legacy_createStore(rootReducer, applyMiddleware(flows));
	flows.run(root);
	return store;
}

test.each([
	['without a session', appInit()],
	['by a link', deepLinkingOpen({ rid: 'GENERAL' })]
])('a launch %s leads outside', (_, launch) => {
	const store = startFlows();
	store.dispatch(launch);
	expect(store.getState().app).toMatchObject({ root: RootEnum.ROOT_OUTSIDE, ready: true });
});

test('the preferences of this device are laid over the usual ones', () => {
	const store = startFlows();
	const usual = store.getState().sortPreferences;
	store.dispatch(appInitLocalSettings());
	expect(store.getState().sortPreferences).toEqual(usual);

	UserPreferences.setMap('VQ_SORT_PREFS_KEY', { sortBy: SortBy.Alphabetical });
	store.dispatch(appInitLocalSettings());
	expect(store.getState().sortPreferences).toMatchObject({
		sortBy: SortBy.Alphabetical,
		displayMode: DisplayMode.Expanded
	});
});
