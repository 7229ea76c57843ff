/**
 * What the user answers on a notification itself: a reply, or no to a call. The app stays as it is meanwhile, and does
 * this without a window when it has none.
 */
import * as v from 'valibot';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { getDatabase } from '@/database/manager';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import { showNotification } from '@/platform/push';
import { pushModule, videoConfModule } from '@/platform/pushModules';
import { callAside } from '@/services/session/callAside';
import { findNamedServer } from '@/services/session/storedSession';
import { videoConfPush } from '@/store/types';
import { type PushPayload, readPendingNotification } from './pushPayload';
import { sendReply } from './sendReply';

/** The native side hands over one after the other. Never rejects. */
export async function carryOutAnswers(): Promise<void> {
	await forEach(() => pushModule()?.getPendingNotification(), reply);
	await forEach(() => videoConfModule()?.getPendingAction(), decline);
}

/**
 * What the user has opened while the app was away, if the native side has kept it. A reply is kept there when the system
 * has ended the app before it was sent: it goes out now with those after it, and the app stays where it is.
 */
export async function takeKeptNotification(): Promise<PushPayload | null> {
	const kept = (await pushModule()?.getPendingNotification()) ?? null;
	const notification = readPendingNotification(kept);
	if (!kept || !notification?.payload.action?.userText) return notification;
	void reply(kept).catch(log).then(carryOutAnswers);
	return null;
}

async function forEach(next: () => Promise<string | null> | undefined, work: (text: string) => Promise<void>) {
	try {
		for (let text = await next(); text; text = await next()) await work(text).catch(log);
	} catch (error) {
		log(error);
	}
}

const repliedTo = v.object({ host: v.string(), rid: v.string(), tmid: v.optional(v.string()) });

async function reply(kept: string): Promise<void> {
	const { ejson = '', notId = '', title = '', action } = readPendingNotification(kept)?.payload ?? {};
	if (!action?.userText) return;
	const place = checkOrThrow(repliedTo, parseJson(ejson), 'answered notification');
	if (await sendReply({ ...place, text: action.userText })) return;
	// Whoever has left the room meanwhile, or the whole workspace, can't go there, and nothing else holds their words.
	const room = await getSubscriptionByRoomId(place.rid, getDatabase(findNamedServer(place.host)));
	const body = room ? i18n.t('Reply_waits') : joinTexts('value', i18n.t('Message_not_sent'), action.userText);
	await showNotification({ title, body, tag: notId, data: { ejson } });
}

async function decline(kept: string): Promise<void> {
	const { host, rid, callId, caller } = checkOrThrow(videoConfPush, parseJson(kept), 'answer to a call');
	const uid = caller?._id;
	if (!uid) return;
	const answer = { action: 'rejected', params: { uid, rid, callId } };
	await callAside(findNamedServer(host), client =>
		client.methodCall('stream-notify-user', `${uid}/video-conference`, answer)
	);
}
