import { getAppState, onAppStateChange } from '@/platform/window/appState';
import { isLockOpen } from '../../session/localAuthentication';

/** The screen lock closes a moment after somebody has come back. */
const LOCK_DELAY = 1000;

const isInFront = (): boolean => getAppState() === 'active';

/** Somebody looks at the app. */
export const isSeen = (): boolean => isInFront() && isLockOpen();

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
	const lookSoon = () => {
		clearTimeout(timer);
		if (isInFront()) timer = setTimeout(look, LOCK_DELAY);
	};
	const stopFollowing = onAppStateChange(lookSoon);
	const stop = () => {
		clearTimeout(timer);
		stopFollowing();
	};
	function look(): void {
		if (isLockOpen()) {
			stop();
			work();
		} else lookSoon();
	}
	lookSoon();
	return stop;
}
