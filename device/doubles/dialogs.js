/**
 * The system's dialogs, as DialogModule.kt has them: a further one takes the place of the one that is open, and one that
 * is asked for while the app is out of sight never comes up. They wait in `device.alerts` until the test presses a button.
 */
const { AppState, NativeModules } = require('react-native');

const buttons = { positive: -1, negative: -2, neutral: -3 };

let closeOpen = () => {};

NativeModules.DialogManagerAndroid = {
	getConstants: () => ({
		buttonClicked: 'buttonClicked',
		dismissed: 'dismissed',
		buttonPositive: buttons.positive,
		buttonNegative: buttons.negative,
		buttonNeutral: buttons.neutral
	}),
	showAlert: (texts, onError, onAction) => {
		if (!global.__device.hasWindow) {
			onError('Tried to show an alert while not attached to an Activity');
			return;
		}
		if (AppState.currentState === 'background') return;
		closeOpen();
		let isOpen = true;
		const close = (...answer) => {
			const isAnswer = isOpen;
			isOpen = false;
			if (isAnswer) onAction(...answer);
		};
		closeOpen = () => close('dismissed');
		global.__device.alerts.push({
			...texts,
			press: button => close('buttonClicked', buttons[button]),
			dismiss: () => close('dismissed')
		});
	}
};
