/** `expo-notifications`, on a device that has a push service. */
const { granted, nothing, provide } = require('./expoModules');

provide({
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
