import log from '@/lib/log';
import { stopCallService } from '@/platform/calls/voipModule';
import { endCall } from '@/platform/telephony';

/** On the device's side: its call screen, and what keeps the microphone open for this call. */
export function terminateNativeCall(callId: string): void {
	for (const end of [() => endCall(callId), () => stopCallService(callId)]) {
		try {
			end();
		} catch (error) {
			log(error);
		}
	}
}
