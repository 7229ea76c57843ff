/** Our voice calls among the device's own, so that headsets, cars and other calls know of them. */
import CallKeep from 'react-native-callkeep';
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

/** An empty id says that no call goes on any more. */
export function setActiveCall(callId: string): void {
	if (callId) CallKeep.setCurrentCallActive(callId);
	else CallKeep.setAvailable(true);
}

export function endCall(callId: string): void {
	CallKeep.endCall(callId);
}

export function listenToTelephony({ onAnswer, onEnd, onHold }: TelephonyListeners): () => void {
	const listeners = [
		CallKeep.addEventListener('answerCall', ({ callUUID }) => onAnswer(callUUID)),
		CallKeep.addEventListener('endCall', ({ callUUID }) => onEnd(callUUID)),
		CallKeep.addEventListener('didToggleHoldCallAction', ({ callUUID, hold }) => onHold(callUUID, hold))
	];
	return () => {
		for (const listener of listeners) listener.remove();
	};
}
