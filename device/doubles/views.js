/** What draws, measures or asks the user. */
require('react-native-gesture-handler/jestSetup');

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
const { NativeModules } = require('react-native');
Object.assign(NativeModules, {
	DialogManagerAndroid: {
		getConstants: () => ({
			buttonClicked: 'buttonClicked',
			dismissed: 'dismissed',
			buttonPositive: -1,
			buttonNegative: -2,
			buttonNeutral: -3
		}),
		showAlert: (texts, _onError, onAction) =>
			global.__device.alerts.push({
				...texts,
				press: button => onAction('buttonClicked', { positive: -1, negative: -2, neutral: -3 }[button])
			})
	},
	RNCWebViewModule: { isFileUploadSupported: async () => true, shouldStartLoadWithLockIdentifier() {} },
	RNCDatePicker: {},
	RNCTimePicker: {},
	RNCMaterialDatePicker: {},
	RNCMaterialTimePicker: {}
});
