import { getServerById } from '@/database/lookups/servers';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useRingingCalls } from '@/media-signaling/ringingCalls';
import type { ClientMediaCall } from '@/media-signaling/session/ClientMediaCall';
import { dismissNotification, showNotification } from '@/platform/push';
import { hasFocus } from '@/platform/window/appState';
import { isBehindLock } from '@/services/session/localAuthentication';
import { store } from '@/store/holder';

/** Whoever looks at something else hears it ring, and has to learn who calls and how to get there. */
export function showCallNotifications(): void {
	useRingingCalls.subscribe(({ calls }, { calls: before }) => {
		for (const call of before) if (!calls.includes(call)) dismissNotification(call.callId).catch(log);
		// A window that lies below others may count as in sight.
		if (!store.getState().app.background && hasFocus()) return;
		for (const call of calls) if (!before.includes(call)) show(call).catch(log);
	});
}

async function show(call: ClientMediaCall): Promise<void> {
	const { displayName, username, id = '' } = call.contact;
	const { server } = store.getState().server;
	// Whoever holds the device may not be the one to know who calls.
	const covered = (await isBehindLock(server)) ? ((await getServerById(server))?.name ?? server) : undefined;
	if (!useRingingCalls.getState().calls.includes(call)) return;
	const body = covered ?? (displayName || username || id);
	await showNotification({ title: i18n.t('Incoming_call_from'), body, tag: call.callId, data: {} });
}
