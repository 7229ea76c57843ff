/** Notifications that reach the device while the app is away: the system shows them, the app hears what came of them. */
import * as Notifications from 'expo-notifications';
import { DeviceEventEmitter } from 'react-native';
import { pushModule, ruStorePush } from './pushModules';
import type { NotificationCategory, OwnNotification, PushListener, SystemNotification } from './pushTypes';

const ALTERNATIVE_SERVICE = 'rustore:';

/** By this name the system takes the app's own channel also for notifications that name none, as a workspace's do. */
const CHANNEL = 'expo_notifications_fallback_notification_channel';

export function followPushes({ onOpened, onArrived, onToken }: PushListener): void {
	Notifications.setNotificationHandler({
		handleNotification: async () => ({
			shouldShowAlert: false,
			shouldShowBanner: false,
			shouldShowList: false,
			shouldPlaySound: false,
			shouldSetBadge: false
		})
	});
	Notifications.addNotificationReceivedListener(notification => onArrived(describe(notification)));
	Notifications.addNotificationResponseReceivedListener(response => onOpened(describeResponse(response)));
	Notifications.addPushTokenListener(({ data }) => onToken(String(data)));
	DeviceEventEmitter.addListener('RuStorePushTokenUpdated', (token?: string) => onToken(withPrefix(token)));
}

export async function offerCategories(categories: readonly NotificationCategory[]): Promise<void> {
	for (const { identifier, actions } of categories) {
		await Notifications.setNotificationCategoryAsync(
			identifier,
			actions.map(({ identifier, title, placeholder, opensApp }) => ({
				identifier,
				buttonTitle: title,
				textInput: placeholder === undefined ? undefined : { submitButtonTitle: title, placeholder },
				options: { opensAppToForeground: opensApp }
			}))
		);
	}
}

/** By which this device is reached; empty when the user doesn't want that, or when the device has no such service. */
export async function requestDeviceToken(channelName: string): Promise<string> {
	const alternative = ruStorePush();
	if (alternative) return withPrefix((await alternative.getSavedToken()) || (await alternative.getToken()));
	// The system asks the user only for an app that has a channel.
	await Notifications.setNotificationChannelAsync(CHANNEL, {
		name: channelName,
		importance: Notifications.AndroidImportance.HIGH,
		enableVibrate: true
	});
	if (!(await areNotificationsAllowed()) && !(await askForNotifications())) return '';
	const { data } = await Notifications.getDevicePushTokenAsync();
	return String(data);
}

export async function areNotificationsAllowed(): Promise<boolean> {
	return (await Notifications.getPermissionsAsync()).granted;
}

/** Gives the user's answer, which the system remembers: after a no it doesn't ask again. */
export async function askForNotifications(): Promise<boolean> {
	return (await Notifications.requestPermissionsAsync()).granted;
}

/** The notification that has opened the app. It is handed over once. */
export function takeLaunchNotification(): SystemNotification | null {
	const response = Notifications.getLastNotificationResponse();
	if (!response) return null;
	Notifications.clearLastNotificationResponse();
	return describeResponse(response);
}

export async function dismissNotifications(): Promise<void> {
	await Notifications.dismissAllNotificationsAsync();
}

export async function dismissNotification(tag: string): Promise<void> {
	await Notifications.dismissNotificationAsync(tag);
}

/** The number on the app's icon. */
export async function setBadge(count: number): Promise<void> {
	const native = pushModule();
	if (native) await native.setLauncherBadge(count);
	else await Notifications.setBadgeCountAsync(count);
}

/** Shows nothing while the app is in front, nor when the user hasn't allowed it. */
export async function showNotification(notification: OwnNotification): Promise<void> {
	const { title, body, tag, messageId, category, data } = notification;
	if (messageId) {
		await pushModule()?.keepPushQuiet(messageId);
		// A push bears the message's id, and may have come first.
		await Notifications.dismissNotificationAsync(messageId);
	}
	await Notifications.scheduleNotificationAsync({
		identifier: tag,
		content: { title, body, data, categoryIdentifier: category },
		// Without a time it shows at once, and is never stored on the device.
		trigger: { channelId: CHANNEL }
	});
}

function describeResponse(response: Notifications.NotificationResponse): SystemNotification {
	const { notification, actionIdentifier, userText } = response;
	if (!actionIdentifier || actionIdentifier === Notifications.DEFAULT_ACTION_IDENTIFIER) return describe(notification);
	return { ...describe(notification), action: { identifier: actionIdentifier, ...(userText && { userText }) } };
}

function describe({ request }: Notifications.Notification): SystemNotification {
	const { identifier, content, trigger } = request;
	const sent = trigger && 'remoteMessage' in trigger ? trigger.remoteMessage?.data : undefined;
	const data = sent && Object.keys(sent).length ? sent : (content.data ?? {});
	return { identifier, title: content.title, body: content.body, data };
}

const withPrefix = (token: string | null | undefined): string =>
	!token || token.startsWith(ALTERNATIVE_SERVICE) ? (token ?? '') : `${ALTERNATIVE_SERVICE}${token}`;
