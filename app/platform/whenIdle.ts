/** A screen that is busy all the time must not hold the task back for ever. */
const LONGEST_WAIT = 1000;

/** Runs the task once the screen has nothing more urgent to draw, so that no animation stutters. */
export function whenIdle(task: () => void): void {
	// Not every browser has it.
	if (typeof requestIdleCallback === 'function') requestIdleCallback(() => task(), { timeout: LONGEST_WAIT });
	else setTimeout(task);
}
