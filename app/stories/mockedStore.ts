/**
 * Stores for components that are shown on their own. They run the app's reducers and no flow: what is dispatched changes
 * the state, and nothing else happens.
 */
import { applyMiddleware, legacy_createStore } from 'redux';
import createSagaMiddleware from 'redux-saga';
import type { AppStore } from '@/store/holder';
import { rootReducer } from '@/store/rootReducer';

const flows = createSagaMiddleware();

export const createMockedStore = (): AppStore => legacy_createStore(rootReducer, applyMiddleware(flows));

/** The one that every story sees, unless it brings its own. */
export const mockedStore = createMockedStore();

/** Forgets all that was dispatched. */
export function resetMockedStore(): void {
	mockedStore.replaceReducer((_state, action) => rootReducer(undefined, action));
	mockedStore.replaceReducer(rootReducer);
}
