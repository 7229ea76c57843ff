/** The events of the user stream that aren't about the list of rooms. */
import * as v from 'valibot';
import { getRoom } from '@/database/lookups/subscriptions';
import { type Attachment, customFields } from '@/database/models/values';
import { Encryption } from '@/encryption/Encryption';
import { shownWordsOf } from '@/helpers/messageText';
import { getRoomAvatar, getRoomTitle, getSenderName } from '@/helpers/rooms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { random } from '@/lib/random';
import type { Checked } from '@/lib/schema';
import EventEmitter from '@/lib/signals/EventEmitter';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import type { ServerMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { setUser } from '@/store/actions/login';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { accountFields, accountPreferences, type LoginUser } from '@/store/types';
import { tellArrival } from '../messages/spokenMessages';
import { updateMessages } from '../messages/updateMessages';
import {
	INAPP_NOTIFICATION_EMITTER,
	type InAppNotificationEvent,
	type messageNotification,
	type notifiedMessage
} from './inAppNotification';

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

interface EncryptedNotice extends Checked<typeof notifiedMessage> {
	readonly rid: string;
	readonly e2e: string;
	readonly attachments: readonly Attachment[];
}

/** A preference counts even when it is off; of the other fields only those that have a value. */
const PREFERENCES = ['showMessageInMainThread', 'alsoSendThreadToChannel'] as const;
const FIELDS = [
	'emails',
	'statusLivechat',
	'avatarETag',
	'bio',
	'nickname',
	// The profile sends these back beside others, and would undo a change that it hasn't heard of.
	'name',
	'username',
	'customFields'
] as const;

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
export async function storeMessageToUser(message: ServerMessage, workspace: ConnectedWorkspace): Promise<void> {
	const author = { _id: random(17), username: 'corvane.cat', name: 'Corvane Cat' };
	await updateMessages({ rid: message.rid, update: [{ u: author, ...message }], isLive: true }, workspace.database);
	await tellArrival(message, workspace);
}

/** The banner bears the room's name, and the workspace's own title and text as long as nothing better is known. */
export async function notify(
	notification: Checked<typeof messageNotification>,
	workspace: ConnectedWorkspace
): Promise<void> {
	let shown: InAppNotificationEvent = notification;
	try {
		const { rid, message, sender } = notification.payload;
		const room = await getRoom(rid, workspace.database);
		shown = { ...shown, title: getRoomTitle(room), avatar: getRoomAvatar(room) };
		if (message?.t === E2E_MESSAGE_TYPE) {
			const notice: EncryptedNotice = { ...message, rid, e2e: E2E_STATUS.PENDING, attachments: [] };
			const read = await Encryption.decryptMessage(notice);
			const text = summaryOf(read, getSenderName(sender ?? {}), room.t === SubscriptionType.DIRECT);
			if (read.e2e === E2E_STATUS.DONE) shown = { ...shown, text: beginningOf(text, LONGEST_TITLE) };
		}
	} catch (error) {
		log(error);
	}
	// A banner that doesn't name its workspace leads into the one in use.
	if (workspace.isCurrent()) EventEmitter.emit(INAPP_NOTIFICATION_EMITTER, shown);
}

function summaryOf(message: EncryptedNotice, user: string, isDirect: boolean): string {
	const words = shownWordsOf(message);
	if (!words) return i18n.t('User_sent_an_attachment', { user });
	return isDirect ? words : joinTexts('value', user, words);
}
