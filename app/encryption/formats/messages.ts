/** Messages of encrypted rooms, before they are sent and after they have come. */
import * as v from 'valibot';
import {
	type Attachment,
	attachment,
	type EncryptedContent,
	type LastMessage,
	sentFile
} from '@/database/models/values';
import { normalizeAttachments } from '@/helpers/receivedAttachments';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { check } from '@/lib/schema';
import { toTime } from '@/lib/time';
import type { RoomKey, RoomKeyring } from '../roomKey';
import { decryptContent, encryptRecord } from './content';
import { inRoomsList, isWordless, notQuoted, quotesOf } from './quotes';

export type EncryptedMessage<Message> = Omit<Message, 'msg'> & {
	readonly t: string;
	readonly e2e: string;
	readonly content: EncryptedContent;
};

const uploads = { files: v.optional(v.array(v.looseObject({}))), file: v.optional(v.looseObject({})) };

const filesOfMessage = v.object({ attachments: v.optional(v.array(attachment)), ...uploads });

/**
 * What an edited message has to hold beside its new text, or its files would be gone for everybody. Rejects when they can't
 * be read at the moment.
 */
export async function filesToKeep(
	keyring: RoomKeyring,
	{ t, content, attachments }: ReceivedMessage
): Promise<object | undefined> {
	const isEncrypted = t === E2E_MESSAGE_TYPE && content;
	const record = isEncrypted ? await decryptContent(keyring, content) : {};
	const held = record === null ? undefined : check(filesOfMessage, record, 'Edited message');
	if (!held) throw new Error('What the message has said so far can no longer be read');
	const open = held.attachments?.length ? [] : openFiles(attachments);
	return open.length ? { ...held, attachments: open } : held;
}

/**
 * The files that lie openly beside a text, as they were sent: the text may have been encrypted only by an edit, and some
 * workspaces take no encrypted files.
 */
function openFiles(attachments: readonly Attachment[] | null | undefined): readonly Attachment[] {
	const files = (attachments ?? []).filter(({ type }) => type === 'file');
	const sent = files.map(({ original_link, ...file }) => ({ ...file, title_link: original_link ?? file.title_link }));
	return check(v.array(sentFile), sent, 'Open files') ?? [];
}

/**
 * Resolves with nothing when it fails. Nobody may then send the message as it was.
 * @param files Those of the message so far, when it is edited.
 */
export async function encrypt<Message extends { readonly msg?: string | null }>(
	key: RoomKey,
	message: Message,
	files?: object
): Promise<EncryptedMessage<Message> | undefined> {
	try {
		const { msg, ...rest } = message;
		return {
			...rest,
			t: E2E_MESSAGE_TYPE,
			e2e: E2E_STATUS.PENDING,
			content: await encryptRecord(key, { msg: msg ?? '', ...files })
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
	/** Quotes are made here, and whatever else looks like somebody's words or asks for a press would be forged. */
	attachments: v.optional(v.array(sentFile)),
	...uploads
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
	const files = content.attachments?.length ? content.attachments : openFiles(message.attachments);
	const attachments = normalizeAttachments(files).map(file => ({
		...file,
		...(file.encryption && { e2e: E2E_STATUS.PENDING })
	}));
	const path = [...quoting.path, message._id ?? ''];
	const quotes = await quotesOf({ keyring, text: msg, quoting: { ...quoting, path }, read: decrypt });
	return { ...message, ...content, msg, attachments: [...attachments, ...quotes], e2e: E2E_STATUS.DONE };
}

/** Whoever can read an encrypted message in its own room reads it where it is quoted openly, too. */
export async function fillQuotes<Message extends ReceivedMessage>(
	keyring: RoomKeyring,
	message: Message,
	quoting = notQuoted()
): Promise<Message> {
	const { _id = '', attachments } = message;
	const links = attachments?.filter(isWordless).map(({ message_link }) => message_link);
	const quotes = await quotesOf({
		keyring,
		text: links?.join(' ') ?? '',
		quoting: { ...quoting, path: [_id] },
		read: decrypt
	});
	const quoteFor = (one: Attachment) => quotes.find(({ message_link }) => message_link === one.message_link);
	return { ...message, attachments: attachments?.map(one => (isWordless(one) && quoteFor(one)) || one) };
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
	return {
		...room,
		lastMessage: isSame(known, lastMessage) ? known : await decrypt(keyring, lastMessage, inRoomsList())
	};
}

function isSame(known: LastMessage | null | undefined, received: LastMessage): known is LastMessage {
	const changed = toTime(received._updatedAt);
	const isOfSameTime = changed > 0 && toTime(known?._updatedAt) === changed;
	return known?.e2e === E2E_STATUS.DONE && known._id === received._id && isOfSameTime;
}
