import {
	AuthenticationType,
	authenticateAsync,
	isEnrolledAsync,
	supportedAuthenticationTypesAsync
} from 'expo-local-authentication';

export type BiometryType = 'fingerprint' | 'face';

interface BiometryPrompt {
	title: string;
	cancelLabel: string;
}

/** What the user can unlock with, null when the device has nothing or knows nobody yet. */
export async function getBiometryType(): Promise<BiometryType | null> {
	if (!(await isEnrolledAsync())) return null;
	const types = await supportedAuthenticationTypesAsync();
	if (types.includes(AuthenticationType.FACIAL_RECOGNITION)) return 'face';
	return types.includes(AuthenticationType.FINGERPRINT) ? 'fingerprint' : null;
}

/** The device's own screen lock doesn't count: the app has a passcode for when the user can't be recognised. */
export async function authenticate({ title, cancelLabel }: BiometryPrompt): Promise<boolean> {
	const { success } = await authenticateAsync({ promptMessage: title, cancelLabel, disableDeviceFallback: true });
	return success;
}
