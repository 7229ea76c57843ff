// biome-ignore lint/correctness/useReactNativePlatformComponents: there is no build for other devices.
import { PermissionsAndroid, Platform } from 'react-native';

/** The system asks the user about wireless headsets, which older versions count as knowing where the user is. */
export async function askForBluetooth(): Promise<void> {
	const level = Number(Platform.Version);
	const { PERMISSIONS } = PermissionsAndroid;
	if (level >= 30) {
		await PermissionsAndroid.requestMultiple([PERMISSIONS.BLUETOOTH_CONNECT, PERMISSIONS.BLUETOOTH_SCAN]);
	} else {
		await PermissionsAndroid.request(
			level === 29 ? PERMISSIONS.ACCESS_FINE_LOCATION : PERMISSIONS.ACCESS_COARSE_LOCATION
		);
	}
}
