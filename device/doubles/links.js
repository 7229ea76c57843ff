/**
 * Links as IntentModule.kt has them: the activity keeps the one that has opened it, and hands it out at each start in it
 * until our own `modules/launch-link` empties it. What another app shares is kept there, too, for `modules/shared-content`.
 */
const { provide } = require('./expoModules');

const { __device: device } = global;

jest.mock('react-native/Libraries/Linking/Linking', () => ({
	__esModule: true,
	default: {
		getInitialURL: async () => global.__device.link,
		addEventListener: () => ({ remove() {} }),
		canOpenURL: async () => true,
		openURL: async url => void global.__device.opened.push({ action: 'android.intent.action.VIEW', data: url }),
		openSettings: async () => {}
	}
}));

provide({
	LaunchLink: {
		forget() {
			device.link = null;
		}
	},
	SharedContent: {
		async take() {
			const { shared } = device;
			device.shared = null;
			return shared;
		}
	}
});

device.share = content => {
	device.shared = content;
	global.expo.modules.SharedContent.emit('onShared');
};
