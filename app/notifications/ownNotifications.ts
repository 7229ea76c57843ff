import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import EventEmitter from '@/lib/signals/EventEmitter';
import { dismissNotification, showNotification } from '@/platform/push';
import { hasFocus } from '@/platform/window/appState';
import { isInSight } from '@/services/messages/reading/readingOlder';
import {
	INAPP_NOTIFICATION_EMITTER,
	type InAppNotificationEvent,
	VOICE_CALL
} from '@/services/rooms/inAppNotification';
import { isLockOpen } from '@/services/session/localAuthentication';
import { sendsPushes } from '@/services/session/push';
import { store } from '@/store/holder';
import { coverNotification } from './coverNotification';

/** Its notifications can be replied to. */
export const MESSAGE_CATEGORY = 'MESSAGE';

/**
 * A banner helps nobody who looks at something else. For as long as the app still runs then, it calls the user by itself:
 * where no push service does that, and where a push can't say what is written.
 */
export function showOwnNotifications(): void {
	EventEmitter.addEventListener(INAPP_NOTIFICATION_EMITTER, notification => {
		const host = notification.server ?? store.getState().server.server;
		if (isOverlooked(notification) && !isPushed(notification, host)) show(notification, host).catch(log);
	});
	EventEmitter.addEventListener('ROOM_READ', ({ server, rid, unseenSince }) =>
		dismissFrom(tagOf(server, rid), unseenSince)
	);
	// Somebody else may look at the device by then.
	EventEmitter.addEventListener('WORKSPACE_LEFT', server => dismissFrom(server));
}

function isOverlooked({ server, payload }: InAppNotificationEvent): boolean {
	if (store.getState().app.background || !isLockOpen()) return true;
	// Whoever works in another window still sees the open room, but hardly what shows for three seconds.
	return !hasFocus() && !(payload && !server && isInSight(payload.rid, payload.tmid));
}

/** By tag: when it was shown, by the clock of `performance`. */
const shown = new Map<string, number>();

/**
 * A room's latest message takes the place of those before it, but not that of a thread: what somebody is just typing into
 * the notification would go there.
 */
const tagOf = (...place: readonly (string | undefined)[]): string => place.filter(Boolean).join(' ');

function dismissFrom(place: string, end = Number.POSITIVE_INFINITY): void {
	for (const [tag, time] of shown) {
		if (time > end || !`${tag} `.startsWith(`${place} `)) continue;
		shown.delete(tag);
		dismissNotification(tag).catch(log);
	}
}

const isPushed = ({ payload }: InAppNotificationEvent, host: string): boolean =>
	sendsPushes(host) && ![E2E_MESSAGE_TYPE, VOICE_CALL].includes(payload?.message?.t ?? '');

async function show(notification: InAppNotificationEvent, host: string): Promise<void> {
	const { title = '', text = '', payload } = await coverNotification(notification, host);
	if (!payload) return;
	// The message of a conference has no words of its own.
	const words = text || (payload.message?.t === 'videoconf' ? i18n.t('Call_started') : '');
	const { _id: messageId, rid, tmid, name, type, sender } = payload;
	const tag = tagOf(host, rid, tmid);
	shown.set(tag, performance.now());
	await showNotification({
		title,
		body: words,
		tag,
		messageId,
		...(rid && { category: MESSAGE_CATEGORY }),
		data: { ejson: JSON.stringify({ host, rid, tmid, type, name, sender, messageId }) }
	});
}
