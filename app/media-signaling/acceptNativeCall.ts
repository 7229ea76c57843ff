import log from '@/lib/log';
import { onAbort } from '@/lib/waits/onAbort';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { waitForLoginReady } from '@/server/loginReady';
import { recoverSocket } from '@/server/socketHealth';
import { useCallStore } from './callStore';
import { mediaSessionInstance } from './mediaSession';
import { terminateNativeCall } from './nativeCalls';

/** How long each step may take until the app is ready for the call, in milliseconds. */
const STEP_LIMIT = 8000;

/** The latest attempt for each call. */
const attempts = new Map<string, AbortController>();

/**
 * Answers a call that the user has taken on the device's own call screen, perhaps before the app was running. A newer
 * attempt for the same call takes the place of this one.
 */
export async function acceptNativeCallWithReadiness(callId: string): Promise<void> {
	attempts.get(callId)?.abort();
	const own = new AbortController();
	attempts.set(callId, own);
	const isAnswered = () => useCallStore.getState().callId === callId;
	try {
		const isReady = await becomeReady(own.signal).catch(log);
		if (own.signal.aborted || isAnswered()) return;
		if (isReady) {
			// They may bring the workspace's agreement, and the call is answered with that.
			await mediaSessionInstance.applyRestStateSignals();
			if (!own.signal.aborted && !isAnswered()) await mediaSessionInstance.answerCall(callId);
		} else {
			terminateNativeCall(callId);
			useCallStore.getState().resetNativeCallId();
			mediaSessionInstance.endCall(callId);
		}
	} finally {
		if (attempts.get(callId) === own) attempts.delete(callId);
	}
}

/** The session for calls begins after the login, and hears of them only once it has subscribed. */
async function becomeReady(signal: AbortSignal): Promise<boolean> {
	const workspace = currentWorkspace();
	if (!workspace || (await recoverSocket({ abortSignal: signal })) === 'no-socket') return false;
	if (!(await waitForLoginReady(STEP_LIMIT, signal))) return false;
	if (!(await mediaSessionInstance.whenInitialized(STEP_LIMIT, signal))) return false;
	const aborted = new Promise<boolean>(resolve => onAbort(signal, () => resolve(false)));
	return Promise.race([aborted, workspace.client.ddp.waitForNotifyUserMediaSubs(STEP_LIMIT)]);
}
