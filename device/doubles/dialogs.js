/** The system's dialogs, as DialogModule.kt has them. They wait in `device.alerts` until the test presses a button. */
const { NativeModules } = require('react-native');

const buttons = { positive: -1, negative: -2, neutral: -3 };

NativeModules.DialogManagerAndroid = {
	getConstants: () => ({
		buttonClicked: 'buttonClicked',
		dismissed: 'dismissed',
		buttonPositive: buttons.positive,
		buttonNegative: buttons.negative,
		buttonNeutral: buttons.neutral
	}),
	showAlert: (texts, _onError, onAction) =>
		global.__device.alerts.push({ ...texts, press: button => onAction('buttonClicked', buttons[button]) })
};
