/**
 * The page counts as an Android device, as it runs the same screens and flows. What a device tells about
 * its model and system, a page tells about its browser.
 */
import { bytesToHex } from '@noble/hashes/utils.js';
import { getItem, setItem } from '@/platform/storage/plainKeyValue';
import { expo as app } from '../../app.json';
import { randomBytes } from './random';
import { getTestDouble } from './testDoubles';

const SMALLEST_TABLET_SIDE = 600;

const [, browser = 'Browser', version = '0'] =
	/(Edg|OPR|Firefox|Chrome|Version|jsdom)\/([\d.]+)/.exec(navigator.userAgent) ?? [];

export const isAndroid: boolean = true;
export const isIOS: boolean = false;
export const isTablet = Math.min(window.screen.width, window.screen.height) >= SMALLEST_TABLET_SIDE;
export const hasNotch: boolean = false;
export const appVersion = app.version;
export const buildNumber = '1';
export const getReadableVersion = `${appVersion}.${buildNumber}`;
export const getBundleId = app.android.package;
export const getDeviceModel = { Edg: 'Edge', OPR: 'Opera', Version: 'Safari' }[browser] ?? browser;
export const systemVersion = version;

/** Tells this device from the user's others. A browser has no name of its own, so it gets one the first time. */
export async function getUniqueId(): Promise<string> {
	const stored = await getItem('deviceId');
	if (stored) return stored;
	const created = bytesToHex(randomBytes(16));
	await setItem('deviceId', created);
	return created;
}

export function hasSystemFeature(name: string): boolean {
	return getTestDouble<Record<string, boolean>>('systemFeatures')?.[name] ?? false;
}
