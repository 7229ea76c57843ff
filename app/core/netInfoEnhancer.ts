import type { Dispatch, StoreEnhancer } from 'redux';
import { onNetworkChange } from '@/platform/network';
import { setNetInfoState } from '@/store/actions/app';

/** Keeps the connection type in the store; other details of the network don't matter to anybody. */
export function netInfoEnhancer(): StoreEnhancer {
	return createStore => (reducer, preloadedState) => {
		const store = createStore(reducer, preloadedState);
		const dispatch: Dispatch = store.dispatch;
		let last: string | undefined;

		function handleInternetStateChange(type: string): void {
			if (type === last) return;
			last = type;
			dispatch(setNetInfoState(type));
		}

		onNetworkChange(handleInternetStateChange);
		return store;
	};
}
