/** A page can't recognise its user, so nothing is available unless a test brings a stand-in. */
import { getTestDouble } from './testDoubles';

export type BiometryType = 'fingerprint' | 'face';

interface BiometryPrompt {
	title: string;
	cancelLabel: string;
}

interface Biometry {
	getBiometryType(): Promise<BiometryType | null>;
	authenticate(prompt: BiometryPrompt): Promise<boolean>;
}

/** What the user can unlock with, null when the device has nothing or knows nobody yet. */
export async function getBiometryType(): Promise<BiometryType | null> {
	return (await getTestDouble<Biometry>('biometry')?.getBiometryType?.()) ?? null;
}

export async function authenticate(prompt: BiometryPrompt): Promise<boolean> {
	return (await getTestDouble<Biometry>('biometry')?.authenticate?.(prompt)) ?? false;
}
