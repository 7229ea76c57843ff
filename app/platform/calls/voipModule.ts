/**
 * What the native shell brings for voice calls: `modules/voice-calls`. A browser has none of it, and then every call of
 * the module succeeds without doing anything.
 */
import { DeviceEventEmitter } from 'react-native';
import { registerBackgroundTask } from '../backgroundTask';
import { findNativeModule } from '../nativeModule';
import { getTestDouble } from '../testDoubles';

interface VoipModule {
	/** The answer that was given on the device's call screen before the app ran. */
	getInitialEvents(): unknown;
	clearInitialEvents(): void;
	/** Keeps the microphone open while the app is out of sight. */
	startVoipCallService(callId: string): Promise<void>;
	stopVoipCallService(callId: string): void;
}

/** What happens on the device's call screen while the app runs. What they bring is not checked yet. */
export type VoipEvent = 'VoipAcceptSucceeded' | 'VoipAcceptFailed' | 'VoipCommunicationDeviceChanged';

const absent: VoipModule = {
	getInitialEvents: () => null,
	clearInitialEvents() {},
	async startVoipCallService() {},
	stopVoipCallService() {}
};

export function voipModule(): VoipModule {
	const double = getTestDouble<VoipModule>('VoipModule');
	return double ? { ...absent, ...double } : (findNativeModule<VoipModule>('VoipModule') ?? absent);
}

const running = new Set<string>();
let finishWork = () => {};

/** Until it is stopped, the app goes on hearing the user and keeps its timers while it is out of sight. */
export async function startCallService(callId: string): Promise<void> {
	running.add(callId);
	await voipModule().startVoipCallService(callId);
	// It may begin only after the call's end, and nobody else would stop it then.
	if (!running.has(callId)) voipModule().stopVoipCallService(callId);
}

export function stopCallService(callId: string): void {
	running.delete(callId);
	if (!running.size) finishWork();
	voipModule().stopVoipCallService(callId);
}

/** A phone has this run beside the service: without such work it stops the timers. */
registerBackgroundTask('VoiceCall', async () => {
	if (!running.size) return;
	await new Promise<void>(resolve => {
		const finishEarlier = finishWork;
		finishWork = () => {
			finishEarlier();
			resolve();
		};
	});
});

export function onVoipEvent(event: VoipEvent, listener: (content: unknown) => void): () => void {
	const subscription = DeviceEventEmitter.addListener(event, listener);
	return () => subscription.remove();
}
