/** Workspaces before 5.0.0 take a conference for over when nobody in it says otherwise. */

import { updateJitsiTimeout } from '@/server/calls/videoConference';
import { connectedWorkspace } from '@/server/connectedWorkspace';

/** In milliseconds. */
const INTERVAL = 10_000;

let timer: ReturnType<typeof setInterval> | undefined;

export function initVideoConfTimer(rid: string | undefined): void {
	if (!rid) return;
	endVideoConfTimer();
	const workspace = connectedWorkspace();
	// One that isn't heard is followed by the next.
	const tell = () => void updateJitsiTimeout(rid, workspace).catch(() => {});
	tell();
	timer = setInterval(tell, INTERVAL);
}

export function endVideoConfTimer(): void {
	clearInterval(timer);
	timer = undefined;
}
