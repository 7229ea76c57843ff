/** Expo's other native modules, as far as the app asks them. `__device` holds what a test makes the user or the system do. */
const { require: node } = global.__node;
const fs = node('node:fs');
const { SharedObject, modules } = global.expo;

const granted = async () => ({ granted: true, status: 'granted', canAskAgain: true, expires: 'never' });
const nothing = async () => null;

global.__device = { picked: [], documents: [], opened: [], alerts: [], badge: 0 };

let recordings = 0;
class AudioRecorder extends SharedObject {
	constructor(options) {
		super();
		if (typeof options?.extension !== 'string') throw new Error("Missing field 'extension'");
		this.options = options;
	}
	async prepareToRecordAsync({ extension, outputFormat, audioEncoder }) {
		if (outputFormat !== 'aac_adts' || audioEncoder !== 'aac') throw new Error('Unexpected settings');
		recordings += 1;
		const { default: files } = require('../../node_modules/expo-file-system/src/ExpoFileSystem');
		this.uri = `${files.cacheDirectory}/Audio/recording-${recordings}${extension}`;
		this.isPrepared = true;
	}
	record() {
		if (this.isPrepared) this.since = Date.now();
	}
	async stop() {
		const place = node('node:url').fileURLToPath(this.uri);
		fs.mkdirSync(node('node:path').dirname(place), { recursive: true });
		fs.writeFileSync(place, Buffer.from('fff15c4000fffc', 'hex'));
	}
	getStatus() {
		return { canRecord: this.isPrepared, isRecording: Boolean(this.since), durationMillis: Date.now() - this.since };
	}
}

class AudioPlayer extends SharedObject {
	currentStatus = { isLoaded: true, playing: false, currentTime: 0, duration: 1, didJustFinish: false };
	play() {}
	pause() {}
	replace() {}
	remove() {}
	setPlaybackRate() {}
	async seekTo() {}
}

Object.assign(modules, {
	ExpoAudio: {
		AudioRecorder,
		AudioPlayer,
		AudioPlaylist: class extends SharedObject {},
		AudioStream: class extends SharedObject {},
		setAudioModeAsync: nothing,
		requestNotificationPermissionsAsync: granted,
		getRecordingPermissionsAsync: granted,
		requestRecordingPermissionsAsync: granted
	},
	ExponentImagePicker: {
		requestCameraPermissionsAsync: granted,
		launchImageLibraryAsync: async () => ({ canceled: false, assets: global.__device.picked }),
		launchCameraAsync: async () => ({ canceled: false, assets: global.__device.picked })
	},
	ExpoDocumentPicker: { getDocumentAsync: async () => ({ canceled: false, assets: global.__device.documents }) },
	ExpoIntentLauncher: {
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
		hide() {},
		setOptions() {},
		internalPreventAutoHideAsync: nothing
	},
	ExpoVideo: { VideoPlayer: class extends SharedObject {}, VideoThumbnail: class extends SharedObject {} },
	ExpoWebBrowser: { openBrowserAsync: async () => ({ type: 'opened' }) },
	ExpoImage: { clearMemoryCache: nothing, clearDiskCache: nothing, Image: class extends SharedObject {} },
	ExpoBadgeModule: {
		async setBadgeCountAsync(count) {
			global.__device.badge = count;
			return true;
		},
		getBadgeCountAsync: async () => 0
	},
	ExpoNotificationPermissionsModule: { getPermissionsAsync: granted, requestPermissionsAsync: granted },
	ExpoNotificationChannelManager: { setNotificationChannelAsync: nothing },
	ExpoNotificationChannelGroupManager: {},
	ExpoNotificationCategoriesModule: { setNotificationCategoryAsync: nothing },
	ExpoNotificationPresenter: { dismissAllNotificationsAsync: nothing },
	ExpoNotificationScheduler: {},
	ExpoNotificationsEmitter: { getLastNotificationResponse: () => null, clearLastNotificationResponse() {} },
	ExpoNotificationsHandlerModule: {},
	ExpoBackgroundNotificationTasksModule: {},
	ExpoPushTokenManager: { getDevicePushTokenAsync: async () => 'device-token' },
	NotificationsServerRegistrationModule: {
		getInstallationIdAsync: async () => 'installation',
		getRegistrationInfoAsync: nothing,
		setRegistrationInfoAsync: nothing
	}
});

// The app is a build of its own, not a guest in Expo's.
jest.mock('../../node_modules/expo/src/environment/ExpoGo', () => ({
	isRunningInExpoGo: () => false,
	getExpoGoProjectConfig: () => null
}));
