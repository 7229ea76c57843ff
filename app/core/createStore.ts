import { applyMiddleware, legacy_createStore, type StoreEnhancer } from 'redux';
import createSagaMiddleware from 'redux-saga';
import { root } from '@/flows/root';
import type { AppStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';
import { appStateEnhancer } from './appStateEnhancer';
import { netInfoEnhancer } from './netInfoEnhancer';

/** The store with the flows running on it. The flows see what the enhancers dispatch, so they come innermost. */
export function createAppStore(): AppStore {
	const flows = createSagaMiddleware();
	const enhancer: StoreEnhancer = next => appStateEnhancer()(netInfoEnhancer()(applyMiddleware(flows)(next)));
	const store = legacy_createStore(rootReducer, enhancer);
	flows.run(root);
	return store;
}
