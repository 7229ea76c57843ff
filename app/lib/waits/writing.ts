/** For what would take the field away from under the fingers of somebody who writes, or interrupt who speaks a message. */

/** Who stops for so long, in milliseconds, has looked up. */
const PAUSE = 1500;

let latest = 0;

export const noteWriting = (): void => {
	latest = Date.now();
};

/** How long to wait yet; not at all for whoever has written nothing since that moment. */
export const timeToPause = (since: number): number => (latest > since ? Math.max(0, latest + PAUSE - Date.now()) : 0);
