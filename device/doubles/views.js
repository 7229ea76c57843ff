/** What draws or measures, and the modules that the libraries' own doubles stand for. */
require('react-native-gesture-handler/jestSetup');
const { NativeModules } = require('react-native');

jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'));
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);
jest.mock('@react-native-community/netinfo', () => require('@react-native-community/netinfo/jest/netinfo-mock'));
jest.mock('react-native-device-info', () => ({
	...require('react-native-device-info/jest/react-native-device-info-mock'),
	getVersion: () => '1.0.0',
	getBuildNumber: () => '1',
	getReadableVersion: () => '1.0.0.1',
	getSystemVersion: () => '12'
}));
// The library's double of a field lacks what puts the cursor somewhere.
jest.mock('react-native/Libraries/Components/TextInput/TextInput', () => {
	const double = jest.requireActual('@react-native/jest-preset/jest/mocks/TextInput');
	// Set on the prototype, so that all fields made from this class have it. The cursor itself
	// doesn't move.
	double.default.prototype.setSelection = () => {};
	return double;
});
/**
 * One object serves as window and as screen, and a scale of 1 makes a point equal to a pixel.
 */
const screen = { width: 390, height: 844, scale: 1, fontScale: 1 };
Object.assign(NativeModules, {
	DeviceInfo: { getConstants: () => ({ Dimensions: { window: screen, screen } }) },
	RNCWebViewModule: { isFileUploadSupported: async () => true, shouldStartLoadWithLockIdentifier() {} },
	RNCDatePicker: {},
	RNCTimePicker: {},
	RNCMaterialDatePicker: {},
	RNCMaterialTimePicker: {}
});
