/** Does nothing where the browser offers no such thing. */
export function keepAwake(): () => void {
	let lock: WakeLockSentinel | undefined;
	let isNeeded = true;
	const take = async () => {
		if (document.visibilityState === 'hidden' || (lock && !lock.released)) return;
		lock = await navigator.wakeLock?.request('screen').catch(() => undefined);
		if (!isNeeded) void lock?.release();
	};
	// The browser takes the lock back whenever the page is hidden.
	document.addEventListener('visibilitychange', take);
	void take();
	return () => {
		isNeeded = false;
		document.removeEventListener('visibilitychange', take);
		void lock?.release();
	};
}
