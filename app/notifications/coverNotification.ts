import { getServerById } from '@/database/lookups/servers';
import i18n from '@/i18n';
import type { InAppNotificationEvent } from '@/services/rooms/inAppNotification';
import { isBehindLock } from '@/services/session/localAuthentication';

/** Whoever holds the device may not have shown yet that they are the one to read it. */
export async function coverNotification(
	notification: InAppNotificationEvent,
	server: string
): Promise<InAppNotificationEvent> {
	if (!(await isBehindLock(server))) return notification;
	// Its kind stays: calls are told of in their own way.
	const payload = {
		...notification.payload,
		rid: notification.payload?.rid ?? '',
		message: { t: notification.payload?.message?.t }
	};
	const title = (await getServerById(server))?.name ?? server;
	return { ...notification, payload, title, text: i18n.t('New_Message'), isCovered: true };
}
