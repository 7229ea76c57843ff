import log from '@/lib/log';
import { voipModule } from '@/platform/calls/voipModule';
import { endCall } from '@/platform/telephony';

/** On the device's side: its call screen, and what keeps the microphone open for this call. */
export function terminateNativeCall(callId: string): void {
	for (const end of [() => endCall(callId), () => voipModule().stopVoipCallService(callId)]) {
		try {
			end();
		} catch (error) {
			log(error);
		}
	}
}
