/** Push notifications: how workspaces reach this device, and where an opened notification leads. */

import * as v from 'valibot';
import i18n, { onLanguageSwitch } from '@/i18n';
import log from '@/lib/log';
import { type Checked, check, checkOrThrow } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import {
	areNotificationsAllowed,
	dismissNotifications,
	followPushes,
	offerCategories,
	requestDeviceToken,
	setBadge,
	takeLaunchNotification
} from '@/platform/push';
import { getDeviceToken, setDeviceToken } from '@/platform/pushToken';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { listenToOtherWorkspaces } from '@/services/session/otherWorkspaces';
import { registerPushToken } from '@/services/session/push';
import { appInit } from '@/store/actions/app';
import { deepLinkingClickCallPush, deepLinkingOpen } from '@/store/actions/deepLinking';
import { store } from '@/store/holder';
import { videoConfPush } from '@/store/types';
import { announceArrivedPush } from './announceArrivedPush';
import { takeKeptNotification } from './answers';
import { showCallNotifications } from './callNotifications';
import { linkToMessage, notifiedPlace } from './messageLink';
import { MESSAGE_CATEGORY, showOwnNotifications } from './ownNotifications';
import { type PushPayload, transformNotificationResponse } from './pushPayload';
import { sendReply } from './sendReply';

/** What the buttons of a call's notification tell the caller. */
const CALL_ANSWERS: Readonly<Record<string, string>> = { ACCEPT_ACTION: 'accept', DECLINE_ACTION: 'decline' };
const REPLY = 'REPLY_ACTION';

let configured = false;

/** Gives the notification that opened the app, if one did; `configured` when this process has asked before. */
export async function initializePushNotifications(): Promise<PushPayload | { configured: true } | undefined> {
	setBadgeCount(0).catch(log);
	if (configured) return { configured };
	configured = true;
	followPushes({
		onOpened: notification => onNotification(transformNotificationResponse(notification)),
		onArrived: notification => announceArrivedPush(transformNotificationResponse(notification)),
		onToken: takeToken
	});
	offerButtons();
	onLanguageSwitch(offerButtons);
	acquireToken();
	showOwnNotifications();
	showCallNotifications();
	return findLaunchNotification();
}

const opened = v.looseObject({
	...notifiedPlace.entries,
	notificationType: v.optional(v.string()),
	/** The thread of the message. */
	tmid: v.optional(v.string())
});

/**
 * The system hands over one and the same notification in up to three ways, and again when the app comes back to the
 * front. By what they lead to and the button that was pressed, for this run of the app.
 */
const handled = new Set<string>();

/** Of notifications that name no message several may read the same, so each counts as another one after a while. */
const HAND_OVERS_TAKE = 60_000;

/** Goes where the notification leads. One that leads nowhere only starts the app. */
export function onNotification({ payload }: PushPayload): void {
	const { ejson, notId, action } = payload;
	// Somebody may reply more than once while the notification is there.
	const key = JSON.stringify([ejson || notId, action?.identifier, action?.userText]);
	if (handled.has(key)) return;
	handled.add(key);

	const sent = ejson ? parseJson(ejson) : undefined;
	const place = sent === undefined ? undefined : check(opened, sent, 'notification');
	if (!place?.messageId) setTimeout(() => handled.delete(key), HAND_OVERS_TAKE);
	const answer = action && CALL_ANSWERS[action.identifier];
	if (place && (answer || place.notificationType === 'videoconf')) {
		// Whoever opens the notification of a call wants to take it.
		const call = checkOrThrow(videoConfPush, sent, 'call notification');
		store.dispatch(deepLinkingClickCallPush({ ...call, event: answer ?? 'accept' }));
		return;
	}
	const link = place && linkToMessage(place);
	if (!link) {
		// The running app stays where the user has left it.
		if (!store.getState().app.root) store.dispatch(appInit());
		return;
	}
	store.dispatch(deepLinkingOpen(link));
	if (action?.identifier === REPLY && action.userText) sendReply(replyTo(place, action.userText)).catch(log);
}

const replyTo = ({ host = '', rid = '', tmid }: Checked<typeof opened>, text: string) => ({ host, rid, tmid, text });

/** Handles what the user has opened while the app was away and its native side has kept. */
export async function checkPendingNotification(): Promise<void> {
	const notification = await takeKeptNotification();
	if (notification) onNotification(notification);
}

export async function removeNotificationsAndBadge(): Promise<void> {
	await dismissNotifications().catch(log);
	await setBadgeCount(0);
}

export const setBadgeCount = (count: number): Promise<void> => setBadge(count).catch(log);

async function findLaunchNotification(): Promise<PushPayload | undefined> {
	try {
		const kept = await takeKeptNotification();
		if (kept) return kept;
	} catch (error) {
		log(error);
	}
	try {
		const last = takeLaunchNotification();
		return last ? transformNotificationResponse(last) : undefined;
	} catch (error) {
		log(error);
		return undefined;
	}
}

/** The user may have allowed notifications in the system's settings meanwhile. */
export async function acquireMissingToken(): Promise<void> {
	if (!getDeviceToken() && (await areNotificationsAllowed())) acquireToken();
}

/** It fails where the device or the build has no push service, and the app then listens by itself. */
function acquireToken(): void {
	requestDeviceToken(i18n.t('Notifications')).then(takeToken, () => {});
}

/** Whoever isn't signed in yet is known to the workspace by the next login. */
function takeToken(token: string): void {
	setDeviceToken(token);
	const { login, server } = store.getState();
	const workspace = currentWorkspace();
	if (workspace && login.isAuthenticated) void registerPushToken(workspace);
	// Before the first selection none of them is another one.
	if (server.server) listenToOtherWorkspaces().catch(log);
}

/** The system keeps their texts, so it has to be told them in each new language. */
const offerButtons = () => void offerCategories(categories()).catch(log);

const categories = () => [
	{
		identifier: MESSAGE_CATEGORY,
		actions: [{ identifier: REPLY, title: i18n.t('Reply'), placeholder: i18n.t('Type_message'), opensApp: false }]
	},
	{
		identifier: 'VIDEOCONF',
		actions: [
			{ identifier: 'ACCEPT_ACTION', title: i18n.t('accept'), opensApp: true },
			{ identifier: 'DECLINE_ACTION', title: i18n.t('decline'), opensApp: false }
		]
	}
];
