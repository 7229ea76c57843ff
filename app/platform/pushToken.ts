/**
 * The token by which the system's push service finds this device. Push notifications are switched off, so there is none
 * unless a test brings one.
 */
import { getTestDouble } from './testDoubles';

interface PushService {
	getDeviceToken(): string | null;
	getLastVoipToken(): string | null;
}

export function getDeviceToken(): string | null {
	return getTestDouble<PushService>('pushService')?.getDeviceToken?.() ?? null;
}

/** The one for calls, which ring also while the app is closed. */
export function getLastVoipToken(): string | null {
	return getTestDouble<PushService>('pushService')?.getLastVoipToken?.() ?? null;
}
