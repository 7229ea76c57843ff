import type { Dispatch, StoreEnhancer } from 'redux';
import { sxDiag } from '@/lib/log';
import { removeNotificationsAndBadge } from '@/notifications/push';
import { getAppState, onAppStateChange } from '@/platform/window/appState';
import { background, foreground } from '@/store/actions/appState';

/** Tells the store when the app comes to the front and when it goes to the background. */
export function appStateEnhancer(): StoreEnhancer {
	return createStore => (reducer, preloadedState) => {
		const store = createStore(reducer, preloadedState);
		const dispatch: Dispatch = store.dispatch;
		let last = '';

		function handleAppStateChange(state: string): void {
			sxDiag('appState', state);
			// A passing state, as while the user pulls down the notifications.
			if (state === 'inactive') return;
			if (state !== last) {
				if (state === 'active') {
					dispatch(foreground());
					removeNotificationsAndBadge().catch(error => console.warn(error));
				} else if (state === 'background') {
					dispatch(background());
				}
			}
			last = state;
		}

		onAppStateChange(handleAppStateChange);
		// The flows that take the first report start only after the store has been created.
		setTimeout(() => handleAppStateChange(getAppState()), 0);
		return store;
	};
}
