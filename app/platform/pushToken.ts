/** The tokens by which this device is reached, as far as they are known. They are never logged. */
import { getTestDouble } from './testDoubles';

interface PushService {
	getDeviceToken(): string | null;
	getLastVoipToken(): string | null;
}

let deviceToken = '';

export function getDeviceToken(): string | null {
	return getTestDouble<PushService>('pushService')?.getDeviceToken?.() ?? deviceToken;
}

export function setDeviceToken(token: string): void {
	deviceToken = token;
}

/** The one for calls, which ring also while the app is closed. Voice calls are switched off, so there is none. */
export function getLastVoipToken(): string | null {
	return getTestDouble<PushService>('pushService')?.getLastVoipToken?.() ?? null;
}
