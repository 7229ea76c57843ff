import DeviceInfo from 'react-native-device-info';

export const isIOS: boolean = false;
export const isTablet = DeviceInfo.isTablet();
export const hasNotch = DeviceInfo.hasNotch();
export const appVersion = DeviceInfo.getVersion();
export const buildNumber = DeviceInfo.getBuildNumber();
export const readableVersion = DeviceInfo.getReadableVersion();
export const bundleId = DeviceInfo.getBundleId();
export const deviceModel = DeviceInfo.getModel();
export const systemVersion = DeviceInfo.getSystemVersion();

/** Tells this device from the user's others. */
export function getUniqueId(): Promise<string> {
	return DeviceInfo.getUniqueId();
}

export function hasSystemFeature(name: string): boolean {
	return DeviceInfo.hasSystemFeatureSync(name);
}
