import { check } from '@/lib/schema';
import EventEmitter from '@/lib/signals/EventEmitter';
import { parseJson } from '@/lib/text';
import { INAPP_NOTIFICATION_EMITTER } from '@/services/rooms/inAppNotification';
import { findNamedServer, isSignedInTo } from '@/services/session/storedSession';
import { store } from '@/store/holder';
import { notifiedPlace } from './messageLink';
import type { PushPayload } from './pushPayload';

/**
 * The system keeps quiet while the app is in front. What happens in the workspace in use the app hears from its
 * connection, so only the pushes of others become banners.
 */
export function announceArrivedPush({ payload }: PushPayload): void {
	const place = payload.ejson ? check(notifiedPlace, parseJson(payload.ejson), 'notification') : undefined;
	if (!place?.host || !place.rid) return;
	const server = findNamedServer(place.host);
	if (server === store.getState().server.server || !isSignedInTo(server)) return;
	const { rid, messageId, name, type, sender } = place;
	EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, {
		server,
		title: payload.title,
		text: payload.message,
		payload: { _id: messageId, rid, name, type, sender }
	});
}
