/** A request has been given up. What it asked for may have been done. */
export class NoAnswerError extends Error {
	/** The text that tells people of it. */
	override readonly message = 'Workspace_out_of_reach';
}

/** Each browser has words of its own for it. */
const IN_BROWSERS = /failed to fetch|network ?(request|error)|load failed/i;

/** How a device's requests and transfers begin to say it. Then comes the cause, in the system's words. */
const ON_DEVICES = /^fetch failed: |Unable to (up|down)load a file: (?!File|HTTP)/;

/** Whether a call has had no answer, in contrast to one that was refused or has another fault. */
export function isNetworkLost(error: unknown): boolean {
	if (error instanceof NoAnswerError) return true;
	if (!(error instanceof Error)) return false;
	return ON_DEVICES.test(error.message) || (error instanceof TypeError && IN_BROWSERS.test(error.message));
}
