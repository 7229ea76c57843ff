/** Messages of encrypted rooms, before they are sent and after they have come. */
import * as v from 'valibot';
import { type Attachment, attachment, type EncryptedContent, type LastMessage } from '@/database/models/values';
import { normalizeAttachments } from '@/helpers/receivedAttachments';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { check } from '@/lib/schema';
import { toTime } from '@/lib/time';
import type { RoomKey, RoomKeyring } from '../roomKey';
import { decryptContent, encryptRecord } from './content';
import { type E2EMentions, getE2EEMentions } from './mentions';
import { notQuoted, quotesOf } from './quotes';

export type EncryptedMessage<Message> = Omit<Message, 'msg'> & {
	readonly t: string;
	readonly e2e: string;
	readonly content: EncryptedContent;
	readonly e2eMentions?: E2EMentions;
};

const fileFields = {
	attachments: v.optional(v.array(attachment)),
	files: v.optional(v.array(v.looseObject({}))),
	file: v.optional(v.looseObject({}))
};

const filesOfMessage = v.object(fileFields);

/**
 * Resolves with nothing when it fails. Nobody may then send the message as it was.
 * @param replaced The record within the message so far, when it is edited: its files stay.
 */
export async function encrypt<Message extends { readonly msg?: string | null }>(
	key: RoomKey,
	message: Message,
	replaced?: unknown
): Promise<EncryptedMessage<Message> | undefined> {
	try {
		const { msg, ...rest } = message;
		const e2eMentions = getE2EEMentions(msg);
		const files = replaced ? check(filesOfMessage, replaced, 'Edited message') : undefined;
		return {
			...rest,
			t: E2E_MESSAGE_TYPE,
			e2e: E2E_STATUS.PENDING,
			content: await encryptRecord(key, { msg: msg ?? '', ...files }),
			...(e2eMentions && { e2eMentions })
		};
	} catch (error) {
		log(error);
		return undefined;
	}
}

export interface ReceivedMessage {
	readonly _id?: string;
	readonly t?: string | null;
	readonly e2e?: string | null;
	readonly msg?: string | null;
	readonly content?: EncryptedContent | null;
	readonly attachments?: readonly Attachment[] | null;
}

/**
 * All that a member can say in an encrypted message. Who has written it, when and where is the workspace's to tell: fields
 * of that kind would be forged.
 */
const messagePayload = v.object({
	msg: v.optional(v.string()),
	/** Older clients put the text here. */
	text: v.optional(v.string()),
	...fileFields
});

/** A message that can't be read comes back as it is, to be tried again. */
export async function decrypt<Message extends ReceivedMessage>(
	keyring: RoomKeyring,
	message: Message,
	quoting = notQuoted()
): Promise<Message> {
	if (message.t !== E2E_MESSAGE_TYPE || message.e2e === E2E_STATUS.DONE) return message;
	const payload = await decryptContent(keyring, message.content ?? message.msg);
	if (payload === null) return message;
	const read = check(messagePayload, payload, 'Encrypted message');
	if (!read) return message;

	const { text, ...content } = read;
	const msg = text ?? content.msg ?? '';
	const attachments = normalizeAttachments(content.attachments).map(file => ({ ...file, e2e: E2E_STATUS.PENDING }));
	const path = [...quoting.path, message._id ?? ''];
	const quotes = await quotesOf({ keyring, text: msg, quoting: { ...quoting, path }, read: decrypt });
	return { ...message, ...content, msg, attachments: [...attachments, ...quotes], e2e: E2E_STATUS.DONE };
}

interface RoomWithLastMessage {
	readonly lastMessage?: LastMessage | null;
}

/** @param stored The room as the device has it. A message that was read there needn't be decrypted again. */
export async function decryptSubscription<Room extends RoomWithLastMessage>(
	keyring: RoomKeyring,
	room: Room,
	stored?: RoomWithLastMessage | null
): Promise<Room> {
	const { lastMessage } = room;
	if (lastMessage?.t !== E2E_MESSAGE_TYPE || lastMessage.e2e === E2E_STATUS.DONE) return room;
	const known = stored?.lastMessage;
	return { ...room, lastMessage: isSame(known, lastMessage) ? known : await decrypt(keyring, lastMessage) };
}

function isSame(known: LastMessage | null | undefined, received: LastMessage): known is LastMessage {
	const changed = toTime(received._updatedAt);
	const isOfSameTime = changed > 0 && toTime(known?._updatedAt) === changed;
	return known?.e2e === E2E_STATUS.DONE && known._id === received._id && isOfSameTime;
}
