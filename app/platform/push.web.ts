/**
 * No service reaches a closed page. While it is open, it shows notifications of its own, and a press on one
 * counts as on a device.
 */
import type { NotificationCategory, OwnNotification, PushListener, SystemNotification } from './pushTypes';

let opened: PushListener['onOpened'] = () => {};
const shown = new Set<Notification>();

export function followPushes({ onOpened }: PushListener): void {
	opened = onOpened;
}

/** Only a service worker's notifications have buttons. */
export async function offerCategories(_categories: readonly NotificationCategory[]): Promise<void> {}

/** Nobody is asked for a permission here: browsers want a press for that. */
export async function requestDeviceToken(_channelName: string): Promise<string> {
	return '';
}

export async function areNotificationsAllowed(): Promise<boolean> {
	return 'Notification' in window && Notification.permission === 'granted';
}

/** Gives the user's answer, which the browser remembers: after a no it doesn't ask again. */
export async function askForNotifications(): Promise<boolean> {
	return 'Notification' in window && (await Notification.requestPermission()) === 'granted';
}

export function takeLaunchNotification(): SystemNotification | null {
	return null;
}

export async function dismissNotifications(): Promise<void> {
	for (const notification of shown) notification.close();
	shown.clear();
}

export async function dismissNotification(tag: string): Promise<void> {
	for (const notification of shown) if (notification.tag === tag) notification.close();
}

/** A page has no icon that bears a number. */
export async function setBadge(_count: number): Promise<void> {}

/** Shows nothing when the user hasn't allowed it. */
export async function showNotification({ title, body, tag, data }: OwnNotification): Promise<void> {
	if (!('Notification' in window) || Notification.permission !== 'granted') return;
	let notification: Notification;
	// What takes the place of another one calls the user as well.
	const calling = { renotify: true };
	try {
		notification = new Notification(title, {
			...calling,
			body,
			tag,
			icon: document.querySelector<HTMLLinkElement>('link[rel~=icon]')?.href
		});
	} catch {
		// Browsers of phones leave notifications to service workers.
		return;
	}
	shown.add(notification);
	notification.onclose = () => shown.delete(notification);
	notification.onclick = () => {
		window.focus();
		notification.close();
		opened({ identifier: tag, title, body, data });
	};
}
