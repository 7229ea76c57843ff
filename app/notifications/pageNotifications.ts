import EventEmitter from '@/lib/EventEmitter';
import { showPageNotification } from '@/platform/push';
import { INAPP_NOTIFICATION_EMITTER, type InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { store } from '@/store/holder';

/** A banner helps nobody who looks at something else. Where no push service does it, the page itself calls the user. */
export function showNotificationsOfPage(): void {
	EventEmitter.addEventListener(INAPP_NOTIFICATION_EMITTER, notification => {
		const { app, server } = store.getState();
		if (app.background) show(notification, server.server);
	});
}

function show({ server, title = '', text = '', payload }: InAppNotificationEvent, currentServer: string): void {
	if (!payload) return;
	const { _id: messageId, rid, name, type, sender } = payload;
	const host = server ?? currentServer;
	showPageNotification({
		title,
		body: text,
		tag: messageId ?? rid,
		data: { ejson: JSON.stringify({ host, rid, type, name, sender, messageId }) }
	});
}
