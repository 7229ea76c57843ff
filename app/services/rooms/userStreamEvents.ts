/** The events of the user stream that aren't about the list of rooms. */
import * as v from 'valibot';
import { getRoom } from '@/database/lookups/subscriptions';
import { customFields, encryptedContent, person } from '@/database/models/values';
import { Encryption } from '@/encryption/Encryption';
import { getRoomAvatar, getRoomTitle, getSenderName } from '@/helpers/rooms';
import EventEmitter from '@/lib/EventEmitter';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { random } from '@/lib/random';
import type { Checked } from '@/lib/schema';
import type { ServerMessage } from '@/server/messages';
import { setUser } from '@/store/actions/login';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { accountFields, accountPreferences, type LoginUser } from '@/store/types';
import { updateMessages } from '../messages/updateMessages';

export const userData = v.looseObject({
	diff: v.optional(
		v.looseObject({
			...accountFields.entries,
			'settings.preferences.showMessageInMainThread': accountPreferences.entries.showMessageInMainThread,
			'settings.preferences.alsoSendThreadToChannel': accountPreferences.entries.alsoSendThreadToChannel
		})
	),
	unset: v.optional(customFields)
});

const text = v.optional(v.string());

const notifiedMessage = v.looseObject({ t: text, msg: text, content: v.nullish(encryptedContent) });

interface EncryptedNotice extends Checked<typeof notifiedMessage> {
	readonly rid: string;
	readonly e2e: string;
}

export const inAppNotification = v.looseObject({
	title: text,
	avatar: text,
	text,
	payload: v.looseObject({
		rid: v.string(),
		message: v.optional(notifiedMessage),
		sender: v.optional(v.partial(person))
	})
});

export type InAppNotificationEvent = Checked<typeof inAppNotification>;

declare module '@/lib/EventEmitter' {
	interface AppEvents {
		NotificationInApp: [InAppNotificationEvent];
	}
}

/** A preference counts even when it is off; of the other fields only those that have a value. */
const PREFERENCES = ['showMessageInMainThread', 'alsoSendThreadToChannel'] as const;
const FIELDS = ['emails', 'statusLivechat', 'avatarETag', 'bio', 'nickname'] as const;

/** The user has changed their account, perhaps on another device. */
export function handleUserData({ diff = {}, unset = {} }: Checked<typeof userData>): void {
	const preferences = PREFERENCES.map(name => [name, diff[`settings.preferences.${name}`]] as const);
	const changes: Partial<LoginUser> = Object.fromEntries([
		...(unset.avatarETag ? [['avatarETag', '']] : []),
		...preferences.filter(([, value]) => value !== undefined),
		...FIELDS.filter(name => hasContent(diff[name])).map(name => [name, diff[name]])
	]);
	if (Object.keys(changes).length) store.dispatch(setUser(changes));
}

const hasContent = (value: unknown): boolean => (Array.isArray(value) ? value.length > 0 : Boolean(value));

/** A line that the workspace shows to this user only, such as the answer to a command. */
export async function storeMessageToUser(message: ServerMessage): Promise<void> {
	const author = { _id: random(17), username: 'corvane.cat', name: 'Corvane Cat' };
	await updateMessages({ rid: message.rid, update: [{ u: author, ...message }], isLive: true });
}

/** The banner bears the room's name, and the workspace's own title and text as long as nothing better is known. */
export async function notify(notification: InAppNotificationEvent): Promise<void> {
	let shown = notification;
	try {
		const { rid, message, sender } = notification.payload;
		const room = await getRoom(rid);
		shown = { ...shown, title: getRoomTitle(room), avatar: getRoomAvatar(room) };
		if (message?.t === E2E_MESSAGE_TYPE) {
			const { msg, e2e } = await Encryption.decryptMessage<EncryptedNotice>({ ...message, rid, e2e: 'pending' });
			const text = room.t === SubscriptionType.DIRECT ? msg : `${getSenderName(sender ?? {})}: ${msg}`;
			if (e2e === E2E_STATUS.DONE) shown = { ...shown, text };
		}
	} catch (error) {
		log(error);
	}
	EventEmitter.emit('NotificationInApp', shown);
}
