/** Our voice calls among the device's own, so that headsets, cars and other calls know of them. */
import CallKeep, { CONSTANTS } from 'react-native-callkeep';
import { isCallAudioOn } from './calls/callAudio';
import type { TelephonyListeners, TelephonyOptions } from './telephonyTypes';

export type { TelephonyListeners, TelephonyOptions } from './telephonyTypes';

export async function setUpTelephony(android: TelephonyOptions): Promise<void> {
	await CallKeep.setup({ android, ios: { appName: android.foregroundService.channelName } });
	// Calls are refused until the app says that it takes them.
	CallKeep.setAvailable(true);
}

export function allowMultipleCalls(allow: boolean): void {
	CallKeep.canMakeMultipleCalls(allow);
}

/** Somebody rings. The app shows it itself; the device tells the rest of its world. */
export function announceCall(callId: string, caller: string): void {
	CallKeep.displayIncomingCall(callId, caller, caller);
}

/** The one that is spoken on, if the device has been told of it. */
let activeCall = '';

/** An empty id says that no call goes on any more. */
export function setActiveCall(callId: string): void {
	activeCall = callId;
	if (callId) CallKeep.setCurrentCallActive(callId);
	else CallKeep.setAvailable(true);
}

export function endCall(callId: string): void {
	// The library takes the sound of a call from the device, whichever ends: one that only rang is none of that.
	if (isCallAudioOn() && callId !== activeCall) {
		CallKeep.reportEndCallWithUUID(callId, CONSTANTS.END_CALL_REASONS.REMOTE_ENDED);
	} else {
		CallKeep.endCall(callId);
	}
}

export function listenToTelephony({ onAnswer, onEnd, onHold, onRoute }: TelephonyListeners): () => void {
	const listeners = [
		CallKeep.addEventListener('answerCall', ({ callUUID }) => onAnswer(callUUID)),
		CallKeep.addEventListener('endCall', ({ callUUID }) => onEnd(callUUID)),
		CallKeep.addEventListener('didToggleHoldCallAction', ({ callUUID, hold }) => onHold(callUUID, hold)),
		CallKeep.addEventListener('didChangeAudioRoute', ({ callUUID = '', output }) =>
			onRoute(callUUID, output === 'SPEAKER')
		)
	];
	return () => {
		for (const listener of listeners) listener.remove();
	};
}
