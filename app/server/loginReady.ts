import { onAbort } from '@/lib/onAbort';
import { store } from '@/store/holder';

/** Whether the user is signed in on a connection that is up. */
export function isLoginReady(): boolean {
	const { login, meteor } = store.getState();
	return login.isAuthenticated && meteor.connected;
}

/** Resolves with false when the session isn't usable in time, or when the wait is called off. */
export function waitForLoginReady(timeout: number, signal?: AbortSignal): Promise<boolean> {
	if (signal?.aborted) return Promise.resolve(false);
	if (isLoginReady()) return Promise.resolve(true);
	return new Promise(resolve => {
		const finish = (isReady: boolean) => {
			clearTimeout(timer);
			unsubscribe();
			resolve(isReady);
		};
		const timer = setTimeout(finish, timeout, false);
		const unsubscribe = store.subscribe(() => {
			if (isLoginReady()) finish(true);
		});
		onAbort(signal, () => finish(false));
	});
}
