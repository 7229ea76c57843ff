import type { Store } from 'redux';
import type { AppAction } from './appAction';
import type { RootState } from './rootReducer';

export type AppStore = Store<RootState, AppAction>;

/** The app's one store, for code outside components and flows. It is set before anything that reads it runs. */
export let store: AppStore;

export function initStore(created: AppStore): void {
	store = created;
}
