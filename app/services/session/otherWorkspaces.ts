/**
 * In the workspaces where the user is signed in too, the app itself listens for voice calls, and for messages where no push
 * service tells of them: over a connection for each that carries nothing else.
 */
import * as v from 'valibot';
import { getServerById } from '@/database/lookups/servers';
import { getDMSubscriptionByUsername } from '@/database/lookups/subscriptions';
import { getDatabase } from '@/database/manager';
import { rowsById } from '@/database/rowsById';
import { PERMISSIONS_TABLE } from '@/database/tables';
import UserPreferences from '@/database/userPreferences';
import { showErrorAlert } from '@/helpers/alerts';
import { isPermitted } from '@/helpers/roomRights';
import i18n, { type MessageKey } from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { type Checked, checkOrThrow } from '@/lib/schema';
import EventEmitter from '@/lib/signals/EventEmitter';
import { HEARD_KEY } from '@/lib/storageKeys';
import { retryDelay } from '@/lib/waits/retryDelay';
import { type ServerMediaSignal, serverMediaSignal } from '@/media-signaling/signals/serverSignals';
import { getDeviceToken } from '@/platform/pushToken';
import { type ServerSubscription, serverSubscription, subscriptionChanges } from '@/server/calls/rooms';
import { askAs } from '@/server/calls/uploads';
import { createClient } from '@/server/createClient';
import type { AppClient } from '@/server/sdk/client';
import { hearEvents, type StreamEvents, streamEvent, subscribeToEvents } from '@/server/streamEvents';
import { isRefusal } from '@/store/callFailure';
import { store } from '@/store/holder';
import { CALL_PERMISSIONS } from '@/store/permissionNames';
import {
	announceIfRead,
	INAPP_NOTIFICATION_EMITTER,
	messageNotification,
	VOICE_CALL
} from '../rooms/inAppNotification';
import { findMissed, type RoomCounters, roomCounters } from '../rooms/missedNotifications';
import { endOfSession } from './endOfSession';
import { forgetPushToken, registerPushTokenAside, sendsPushes } from './push';
import { removeEverything } from './removeWorkspace';
import { getSignedInServers, getStoredLogin, getStoredUser } from './storedSession';
import { keepForNextLogin } from './unsentWork';

const REOPEN_DELAY = 10_000;

const connections = new Map<string, AppClient>();

/**
 * By workspace: the latest that its connection has told of rooms, since the user was there. It is stored, too, so that the
 * next launch doesn't tell of the same messages again.
 */
const heardFrom = new Map<string, Map<string, RoomCounters>>();
const storedRooms = v.record(v.string(), roomCounters);

/** Each question is a login, of which workspaces take only so many, and some people come back to the app all the time. */
const QUESTION_INTERVAL = 60_000;

/** When a workspace was asked last whether the user is still signed in there. */
const asked = new Map<string, number>();

const notificationEvents: StreamEvents<string> = {
	stream: 'stream-notify-user',
	events: {
		notification: streamEvent(v.looseTuple([messageNotification]), async ([notification], server) => {
			if (!sendsPushes(server)) await announce(server, notification);
		}),
		'subscriptions-changed': streamEvent(v.looseTuple([v.string(), serverSubscription]), ([, subscription], server) => {
			noteHeard(server, [subscription]);
			announceIfRead(subscription, server);
		}),
		'media-signal': streamEvent(v.looseTuple([serverMediaSignal]), ([signal], server) => announceCall(server, signal))
	}
};

/** A login that fails for one of these reasons may succeed a little later. */
const passing = v.looseObject({ error: v.picklist([500, 'too-many-requests', 'error-too-many-requests']) });

/**
 * Call it after each selection, when the workspace in use is another (it needn't be within reach itself), and whenever
 * the device has got or lost the token by which pushes reach it.
 */
export async function listenToOtherWorkspaces(): Promise<void> {
	const signedIn = await getSignedInServers();
	const heard = await Promise.all(signedIn.map(({ id }) => !sendsPushes(id) || takesVoiceCalls(id)));
	const elsewhere = signedIn.filter(({ id }) => id !== store.getState().server.server);
	if (getDeviceToken()) for (const server of elsewhere) void registerPushTokenAside(server);
	checkOtherSessions().catch(log);
	const others = elsewhere.flatMap(server => (heard[signedIn.indexOf(server)] ? server.id : []));
	// An earlier launch may have listened to the one in use.
	for (const server of [...connections.keys(), ...signedIn.map(({ id }) => id)])
		if (!others.includes(server)) stopListeningTo(server);
	for (const server of others) if (!connections.has(server)) listenTo(server);
}

/** No push tells of these. */
async function takesVoiceCalls(server: string): Promise<boolean> {
	try {
		const user = await getStoredUser(server);
		const permissions = await rowsById(getDatabase(server).get(PERMISSIONS_TABLE), CALL_PERMISSIONS);
		return [...permissions.values()].some(({ roles }) => isPermitted(roles, user?.roles));
	} catch (error) {
		log(error);
		return false;
	}
}

export function stopListeningTo(server: string): void {
	connections.get(server)?.disconnect().catch(log);
	connections.delete(server);
	heardFrom.delete(server);
	UserPreferences.removeItem(`${HEARD_KEY}-${server}`);
}

function noteHeard(server: string, rooms: readonly ServerSubscription[]): void {
	const heard = heardFrom.get(server);
	if (!heard) return;
	for (const { rid, ls, unread, userMentions, groupMentions, tunread } of rooms)
		heard.set(rid, { ls, unread, userMentions, groupMentions, tunread });
	try {
		UserPreferences.setMap(`${HEARD_KEY}-${server}`, Object.fromEntries(heard));
	} catch (error) {
		// The store may be full.
		log(error);
	}
}

function listenTo(server: string): void {
	const client = createClient(server, REOPEN_DELAY);
	connections.set(server, client);
	heardFrom.set(server, new Map(Object.entries(UserPreferences.getMap(`${HEARD_KEY}-${server}`, storedRooms) ?? {})));
	client.onStreamData('connected', () => {
		signIn(server, client).catch(error => {
			log(error);
			// A lost connection is opened again by itself.
			if (!client.ddp.connected || connections.get(server) !== client) return;
			if (error instanceof Error || v.is(passing, error)) setTimeout(() => client.ddp.reopenNow(), REOPEN_DELAY);
			else {
				stopListeningTo(server);
				const reason = endOfSession(error);
				if (reason) forgetWorkspace(server, reason).catch(log);
			}
		});
	});
	hearEvents(client, notificationEvents, server, getStoredLogin(server).id ?? '');
	client.connect().catch(() => {});
}

/**
 * A push doesn't tell that a session was ended from elsewhere, as a connection does by its next login. Call it whenever
 * the user comes back to the app.
 */
export async function checkOtherSessions(): Promise<void> {
	if (!getDeviceToken()) return;
	for (const { id } of await getSignedInServers())
		if (id !== store.getState().server.server) checkSession(id).catch(log);
}

async function checkSession(server: string): Promise<void> {
	const { token } = getStoredLogin(server);
	const now = Date.now();
	if (!token || Math.abs(now - (asked.get(server) ?? 0)) < QUESTION_INTERVAL) return;
	asked.set(server, now);
	try {
		// Without a realtime connection, which would show the user as online there.
		await createClient(server).post('login', { resume: token }, false);
	} catch (error) {
		const reason = endOfSession(error);
		if (!reason) throw error;
		// The user may have left or signed in anew meanwhile.
		if (getStoredLogin(server).token !== token) return;
		stopListeningTo(server);
		await forgetWorkspace(server, reason);
	}
}

/** Whoever has ended the session from elsewhere may no longer have this device in their hands. */
async function forgetWorkspace(server: string, reason: MessageKey): Promise<void> {
	// On the way there its own login finds out.
	if (server === store.getState().server.server) return;
	const name = (await getServerById(server))?.name ?? server;
	forgetPushToken(server);
	await keepForNextLogin(server);
	await removeEverything({ server });
	showErrorAlert(i18n.t(reason), name);
}

async function signIn(server: string, client: AppClient): Promise<void> {
	const { id, token } = getStoredLogin(server);
	if (!id || !token) return stopListeningTo(server);
	await client.resume({ token });
	await subscribeToEvents(client, notificationEvents, server, id);
	// Nobody looks at this workspace, and others there shouldn't think so.
	client.methodCall('UserPresence:away').catch(log);
	if (!sendsPushes(server)) void tellMissed(server, client);
}

async function tellMissed(server: string, client: AppClient, wait = retryDelay()): Promise<void> {
	try {
		await announceMissed(server);
	} catch (error) {
		log(error);
		// A workspace that takes few calls is asked again. After a lost connection the next one asks by itself.
		const goesOn = () => connections.get(server) === client && client.ddp.connected;
		if (!isRefusal(error)) setTimeout(() => goesOn() && tellMissed(server, client, retryDelay(wait)), wait);
	}
}

/** What has come in since the user was there, or while the connection was lost. */
async function announceMissed(server: string): Promise<void> {
	const since = (await getServerById(server))?.roomsUpdatedAt;
	const heard = heardFrom.get(server);
	if (!since || !heard) return;
	const { id, token } = getStoredLogin(server);
	if (!id || !token) return;
	const answer = await askAs({ server, user: { id, token } }, `subscriptions.get?updatedSince=${since.toISOString()}`);
	const { update } = checkOrThrow(subscriptionChanges, answer, 'subscriptions.get');
	const missed = await findMissed(update, getDatabase(server), heard);
	noteHeard(server, update);
	for (const notification of missed) announce(server, notification).catch(log);
}

/** It rings as soon as the user is there. */
async function announceCall(server: string, signal: ServerMediaSignal): Promise<void> {
	if (signal.type !== 'new' || signal.role !== 'callee') return;
	const { id, username, displayName = username ?? id } = signal.contact ?? {};
	// They may never have written to each other.
	const room = await getDMSubscriptionByUsername(username, getDatabase(server));
	const text = i18n.t('Calling');
	const payload = { rid: room?.rid ?? '', type: 'd', sender: { username }, message: { t: VOICE_CALL, msg: text } };
	await announce(server, { title: displayName, text, payload });
}

async function announce(server: string, notification: Checked<typeof messageNotification>): Promise<void> {
	// On the way to this workspace both connections are open for a moment.
	if (server === store.getState().server.server || !connections.has(server)) return;
	const { title = '', text, payload } = notification;
	const workspace = (await getServerById(server))?.name;
	const kind = payload.message?.t;
	EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, {
		...notification,
		server,
		title: workspace ? `${title} (${workspace})` : title,
		// Its keys are at hand only in the workspace itself.
		text: kind === E2E_MESSAGE_TYPE ? i18n.t('Encrypted_message') : kind === 'videoconf' ? i18n.t('Call_started') : text
	});
}
