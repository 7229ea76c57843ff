/** Waits until the screen shows what has been drawn by now: the time for work that this needn't wait for. */
export const nextPicture = (): Promise<void> =>
	new Promise(resolve => {
		// A frame is drawn right after these callbacks.
		requestAnimationFrame(() => setTimeout(resolve));
	});
