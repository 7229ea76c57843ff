/** Expo's other native modules, as far as the app asks them. */
const { SharedObject } = global.expo;
const { nothing, provide } = require('./expoModules');

// An entry without members still becomes a module with events, so that a look-up by its name finds
// one.
provide({
	ExpoAsset: { downloadAsync: async url => url },
	ExpoClipboard: {
		// The clipboard is read anew at each call, so the app sees what a test puts there in
		// between, and the test sees what the app copies.
		getStringAsync: async () => global.__device.clipboard,
		hasStringAsync: async () => Boolean(global.__device.clipboard),
		async setStringAsync(text) {
			global.__device.clipboard = text;
			return true;
		}
	},
	ExternalInput: { isExternalKeyboardConnected: () => global.__device.hasKeyboard },
	ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: nothing },
	ExpoLocalization: {
		// Language, region and time zone are fixed, whatever the machine that runs the tests is
		// set to.
		getLocales: () => [{ languageTag: 'en-US', languageCode: 'en', regionCode: 'US', textDirection: 'ltr' }],
		getCalendars: () => [{ calendar: 'gregory', uses24hourClock: true, firstWeekday: 1, timeZone: 'UTC' }]
	},
	ExpoNavigationBar: { setStyle: nothing, setHidden: nothing },
	ExpoIntentLauncher: {
		// These go into the same list as the links opened through `Linking`, in the order of the
		// calls. The promise resolves with nothing.
		startActivity: async (action, options) => void global.__device.opened.push({ action, ...options })
	},
	ExpoMediaLibraryNext: {
		Album: class extends SharedObject {},
		Asset: class extends SharedObject {},
		Query: class extends SharedObject {}
	},
	ExpoMediaLibrary: {},
	ExpoLocalAuthentication: { isEnrolledAsync: async () => false, supportedAuthenticationTypesAsync: async () => [] },
	ExpoKeepAwake: { activate: nothing, deactivate: nothing },
	ExpoHaptics: { impactAsync: nothing, notificationAsync: nothing },
	ExpoSystemUI: { setBackgroundColorAsync: nothing },
	ExpoSplashScreen: {
		preventAutoHideAsync: nothing,
		// This and `setOptions` return at once without a promise, unlike the members made of
		// `nothing`.
		hide() {},
		setOptions() {},
		internalPreventAutoHideAsync: nothing
	},
	ExpoVideo: { VideoPlayer: class extends SharedObject {}, VideoThumbnail: class extends SharedObject {} },
	ExpoWebBrowser: { openBrowserAsync: async () => ({ type: 'opened' }) },
	ExpoImage: { clearMemoryCache: nothing, clearDiskCache: nothing, Image: class extends SharedObject {} }
});

// The app is a build of its own, not a guest in Expo's.
jest.mock('../../node_modules/expo/src/environment/ExpoGo', () => ({
	// Jest's Babel plugin lifts the mock above the file's other code, so its factory must not use
	// variables from outside.
	isRunningInExpoGo: () => false,
	getExpoGoProjectConfig: () => null
}));
