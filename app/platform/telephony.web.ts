/** A page has no place among the device's calls, so the set-up fails with that reason unless a test brings a device. */
import type { TelephonyListeners, TelephonyOptions } from './telephonyTypes';
import { getTestDouble } from './testDoubles';

export type { TelephonyListeners, TelephonyOptions } from './telephonyTypes';

/**
 * What a test double may bring. `getTestDouble` makes each member optional, which is why the calls
 * below check for the member as well as for the device.
 */
interface Telephony {
	setUpTelephony(options: TelephonyOptions): Promise<void>;
	allowMultipleCalls(allow: boolean): void;
	announceCall(callId: string, caller: string): void;
	setActiveCall(callId: string): void;
	endCall(callId: string): void;
	listenToTelephony(listeners: TelephonyListeners): () => void;
}

/**
 * Looked up anew at each call, so a double that is set or replaced after this module has loaded
 * still counts.
 */
const device = () => getTestDouble<Telephony>('telephony');

export async function setUpTelephony(options: TelephonyOptions): Promise<void> {
	// No double at all and a double without this member end alike, in the error below.
	const { setUpTelephony: setUp } = device() ?? {};
	if (!setUp) throw new Error('No call integration available');
	await setUp(options);
}

export const allowMultipleCalls = (allow: boolean): void => device()?.allowMultipleCalls?.(allow);
export const announceCall = (callId: string, caller: string): void => device()?.announceCall?.(callId, caller);
export const setActiveCall = (callId: string): void => device()?.setActiveCall?.(callId);
export const endCall = (callId: string): void => device()?.endCall?.(callId);
/**
 * Callers get a function to call at the end in either case; without a double it does nothing.
 */
export const listenToTelephony = (listeners: TelephonyListeners): (() => void) =>
	device()?.listenToTelephony?.(listeners) ?? (() => {});
