import i18n from '@/i18n';
import log from '@/lib/log';
import { useRingingCalls } from '@/media-signaling/ringingCalls';
import { dismissNotification, showNotification } from '@/platform/push';
import { store } from '@/store/holder';

/** Whoever looks at something else hears it ring, and has to learn who calls and how to get there. */
export function showCallNotifications(): void {
	useRingingCalls.subscribe(({ calls }, { calls: before }) => {
		for (const call of before) if (!calls.includes(call)) dismissNotification(call.callId).catch(log);
		if (!store.getState().app.background) return;
		for (const call of calls) {
			if (before.includes(call)) continue;
			const { displayName, username, id = '' } = call.contact;
			const body = displayName || username || id;
			showNotification({ title: i18n.t('Incoming_call_from'), body, tag: call.callId, data: {} }).catch(log);
		}
	});
}
