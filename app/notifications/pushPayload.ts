/** The one shape of an opened notification, whichever way the system hands it over. */
import * as v from 'valibot';
import { check } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import type { SystemNotification } from '@/platform/pushTypes';

export interface PushPayload {
	readonly identifier: string;
	readonly payload: PushTexts & {
		/** The button of the notification that was pressed, with the text typed there. */
		readonly action?: SystemNotification['action'];
	};
}

const names = [
	'message',
	'title',
	/** Where the notification leads, as JSON text. */
	'ejson',
	'notId',
	'style',
	'collapse_key',
	'msgcnt',
	'from',
	'image',
	'soundname'
] as const;

type PushTexts = Readonly<Record<(typeof names)[number], string>>;

export function transformNotificationResponse(notification: SystemNotification): PushPayload {
	const { identifier, title, body, data, action } = notification;
	const texts = textsOf(data);
	return {
		identifier,
		payload: {
			...texts,
			message: body || texts.message,
			title: title || texts.title,
			notId: texts.notId || identifier,
			...(action && { action })
		}
	};
}

const pending = v.looseObject({
	action: v.optional(v.looseObject({ identifier: v.string(), userText: v.optional(v.string()) }))
});

/** What the app's native side has kept until somebody asks; null for what it can't have written. */
export function readPendingNotification(text: string | null): PushPayload | null {
	const data = text ? check(pending, parseJson(text), 'pending notification') : undefined;
	if (!data) return null;
	const texts = textsOf(data);
	return { identifier: texts.notId, payload: { ...texts, ...(data.action && { action: data.action }) } };
}

function textsOf(data: Readonly<Record<string, unknown>>): PushTexts {
	const entries = names.map(name => [name, typeof data[name] === 'string' ? data[name] : '']);
	return Object.fromEntries(entries) as PushTexts;
}
