/**
 * Showing the app's voice calls in the device's own call screen. Neither browsers nor the app's native shell
 * offer it yet, so the set-up fails with that reason unless a test brings a stand-in.
 */
import { getTestDouble } from './testDoubles';

interface TelephonyOptions {
	alertTitle: string;
	alertDescription: string;
	cancelButton: string;
	okButton: string;
	imageName: string;
	additionalPermissions: string[];
	foregroundService: { channelId: string; channelName: string; notificationTitle: string };
	selfManaged: boolean;
}

interface Telephony {
	setUpTelephony(options: TelephonyOptions): Promise<void>;
	allowMultipleCalls(allow: boolean): void;
	endCall(callId: string): void;
}

export async function setUpTelephony(options: TelephonyOptions): Promise<void> {
	const telephony = getTestDouble<Telephony>('telephony');
	if (!telephony?.setUpTelephony) throw new Error('No call integration available');
	await telephony.setUpTelephony(options);
}

export function allowMultipleCalls(allow: boolean): void {
	getTestDouble<Telephony>('telephony')?.allowMultipleCalls?.(allow);
}

export function endCall(callId: string): void {
	getTestDouble<Telephony>('telephony')?.endCall?.(callId);
}
