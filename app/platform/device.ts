/*
 * Tells what the app needs to know of the Android device it runs on. All but the identifier and
 * the system's features is read once, when the module loads, and stays as it is from then on.
 */
import DeviceInfo from 'react-native-device-info';

/**
 * Typed as boolean, not as the literal true, so that the compiler doesn't rule out the branches
 * for the other system.
 */
export const isAndroid: boolean = true;
export const isIOS: boolean = false;
export const isTablet = DeviceInfo.isTablet();
export const hasNotch = DeviceInfo.hasNotch();
export const appVersion = DeviceInfo.getVersion();
export const buildNumber = DeviceInfo.getBuildNumber();
export const getReadableVersion = DeviceInfo.getReadableVersion();
export const getBundleId = DeviceInfo.getBundleId();
export const getDeviceModel = DeviceInfo.getModel();
export const systemVersion = DeviceInfo.getSystemVersion();

/** Tells this device from the user's others. */
export function getUniqueId(): Promise<string> {
	return DeviceInfo.getUniqueId();
}

export function hasSystemFeature(name: string): boolean {
	return DeviceInfo.hasSystemFeatureSync(name);
}
