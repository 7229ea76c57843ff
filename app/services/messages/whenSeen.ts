import { getAppState, onAppStateChange } from '@/platform/window/appState';
import { store } from '@/store/holder';

/** The screen lock closes a moment after somebody has come back. */
const LOCK_DELAY = 1000;

const isSeen = (): boolean => getAppState() === 'active' && store.getState().login.isLocalAuthenticated;

/**
 * Does the work as soon as somebody looks at the app: at once, or when they have come back and unlocked it. The returned
 * function calls it off.
 */
export function whenSeen(work: () => void): () => void {
	if (isSeen()) {
		work();
		return () => {};
	}
	let timer: ReturnType<typeof setTimeout> | undefined;
	const look = () => {
		clearTimeout(timer);
		if (!isSeen()) return;
		timer = setTimeout(() => {
			if (!isSeen()) return;
			stop();
			work();
		}, LOCK_DELAY);
	};
	let wasUnlocked = store.getState().login.isLocalAuthenticated;
	const stopFollowing = [
		onAppStateChange(look),
		store.subscribe(() => {
			const { isLocalAuthenticated } = store.getState().login;
			if (isLocalAuthenticated !== wasUnlocked) look();
			wasUnlocked = isLocalAuthenticated;
		})
	];
	const stop = () => {
		clearTimeout(timer);
		for (const end of stopFollowing) end();
	};
	return stop;
}
