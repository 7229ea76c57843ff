/** `expo-notifications`, on a device that has a push service, and our own `modules/push-notifications`. */
const { granted, nothing, provide } = require('./expoModules');

/**
 * Taken once, when the module loads. A test has to change the fields of this object, as another
 * object put in its place would not be seen here.
 */
const { notifications } = global.__device;

provide({
	PushNotificationModule: {
		// Each reply is handed out once, the oldest first, and null when none is left.
		getPendingNotification: async () => notifications.replies.shift() ?? null,
		keepPushQuiet: nothing,
		async setLauncherBadge(count) {
			global.__device.badge = count;
			return true;
		},
		async silenceWorkspaces(servers) {
			// The list replaces the one before, it is not added to it.
			notifications.silenced = servers;
		}
	},
	VideoConfModule: { getPendingAction: async () => notifications.declined.shift() ?? null },
	ExpoBadgeModule: {},
	ExpoNotificationPermissionsModule: { getPermissionsAsync: granted, requestPermissionsAsync: granted },
	ExpoNotificationChannelManager: { setNotificationChannelAsync: nothing },
	ExpoNotificationChannelGroupManager: {},
	ExpoNotificationCategoriesModule: { setNotificationCategoryAsync: nothing },
	ExpoNotificationPresenter: { dismissAllNotificationsAsync: nothing, dismissNotificationAsync: nothing },
	ExpoNotificationScheduler: {
		async scheduleNotificationAsync(identifier, content, { type }) {
			// Only a notification that is to appear at once passes. Any other trigger rejects, and
			// nothing is added to `shown`.
			if (type !== 'channel') throw new Error('It would be stored in the clear until its time');
			notifications.shown.push({ identifier, ...content });
			return identifier;
		}
	},
	ExpoNotificationsEmitter: {
		// The same response comes at every call until it is cleared, unlike the pending replies
		// above, which are used up by reading.
		getLastNotificationResponse: () => notifications.opened,
		clearLastNotificationResponse() {
			notifications.opened = null;
		}
	},
	ExpoNotificationsHandlerModule: {},
	ExpoBackgroundNotificationTasksModule: {},
	ExpoPushTokenManager: { getDevicePushTokenAsync: () => notifications.token() },
	NotificationsServerRegistrationModule: {
		getInstallationIdAsync: async () => 'installation',
		getRegistrationInfoAsync: nothing,
		setRegistrationInfoAsync: nothing
	}
});
