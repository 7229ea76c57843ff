/**
 * What the JSON columns hold. The fields are those that the client reads; a workspace may send more, and all of them
 * are kept.
 */
import * as v from 'valibot';
import { type Checked, line, texts, time, title } from '@/lib/schema';

const text = v.optional(v.string());
const flag = v.optional(v.boolean());
const size = v.optional(v.number());

const name = v.optional(line);

export const person = v.looseObject({ _id: v.string(), username: name, name });

export type Person = Checked<typeof person>;

/** What people send of a file. */
const fileFields = {
	title: text,
	/** On the device it may lead to a copy there; then `original_link` is what the workspace says. */
	title_link: text,
	title_link_download: flag,
	type: text,
	description: text,
	altText: text,
	image_url: text,
	image_type: text,
	image_size: size,
	image_preview: text,
	image_dimensions: v.optional(v.looseObject({ width: v.number(), height: v.number() })),
	video_url: text,
	video_type: text,
	video_size: size,
	audio_url: text,
	audio_type: text,
	audio_size: size,
	encryption: v.optional(v.looseObject({ iv: v.string(), key: v.unknown() })),
	hashes: v.optional(v.looseObject({ sha256: v.string() }))
};

/** A file and nothing else: no words of somebody's, no buttons. */
export const sentFile = v.object({ ...fileFields, type: v.literal('file') });

const attachmentFields = {
	...fileFields,
	ts: v.optional(time),
	original_link: text,
	text,
	color: text,
	collapsed: flag,
	message_link: text,
	author_name: text,
	author_icon: text,
	author_link: text,
	thumb_url: text,
	fields: v.optional(v.array(v.looseObject({ short: flag, title: text, value: text }))),
	/** Buttons, of which one may send a text, open a link or both. */
	actions: v.optional(v.array(v.looseObject({ type: text, text, msg: text, url: text }))),
	e2e: v.optional(v.picklist(['pending', 'done'])),
	/** Of its text, by language. */
	translations: v.optional(v.record(v.string(), v.string()))
};

/** A file, a quoted message or a card that an integration has added. */
export interface Attachment extends Checked<v.LooseObjectSchema<typeof attachmentFields, undefined>> {
	readonly attachments?: readonly Attachment[];
}

export const attachment: v.GenericSchema<unknown, Attachment> = v.looseObject({
	...attachmentFields,
	attachments: v.optional(v.lazy(() => v.array(attachment)))
});

export const urlPreview = v.looseObject({
	_id: v.number(),
	title: text,
	description: text,
	image: text,
	url: v.string()
});

export type UrlPreview = Checked<typeof urlPreview>;

export const reaction = v.looseObject({
	_id: v.string(),
	emoji: v.string(),
	usernames: texts,
	names: v.optional(texts)
});

export type Reaction = Checked<typeof reaction>;

export const translation = v.looseObject({ _id: v.string(), language: v.string(), value: v.string() });

export type Translation = Checked<typeof translation>;

export const mentionedChannel = v.looseObject({ _id: v.string(), name, fname: v.optional(title) });

export type MentionedChannel = Checked<typeof mentionedChannel>;

/** The encrypted form of a message. */
export const encryptedContent = v.looseObject({ algorithm: v.string(), ciphertext: v.string() });

export type EncryptedContent = Checked<typeof encryptedContent>;

/** A block of a server's app, or a node of a parsed text: their readers know the kinds. */
export const node = v.looseObject({ type: v.string() });

export type Node = Checked<typeof node>;

/** A text is shown whole or not at all: without one of its nodes it would say something else. */
export const parsedText = v.custom<readonly Node[]>(value => v.is(v.array(node), value));

/** A room's last message, as the rooms list shows it. */
export const lastMessage = v.looseObject({
	_id: v.string(),
	rid: v.string(),
	msg: v.nullish(v.string()),
	t: v.nullish(v.string()),
	ts: v.optional(time),
	u: v.optional(person),
	alias: v.nullish(line),
	attachments: v.optional(v.array(attachment)),
	/** Those of a workspace's app. */
	blocks: v.fallback(v.nullish(v.array(node)), null),
	pinned: v.nullish(v.boolean()),
	e2e: v.nullish(v.string()),
	content: v.nullish(encryptedContent),
	_updatedAt: v.optional(time)
});

export type LastMessage = Checked<typeof lastMessage>;

export const visitor = v.looseObject({ _id: text, username: name, name, token: text, status: text });

export type Visitor = Checked<typeof visitor>;

export const roomSource = v.looseObject({
	type: v.string(),
	id: text,
	alias: text,
	label: text,
	sidebarIcon: text,
	defaultIcon: text,
	destination: text
});

export type RoomSource = Checked<typeof roomSource>;

export const oldRoomKey = v.looseObject({ e2eKeyId: v.string(), E2EKey: v.string(), ts: v.optional(time) });

export type OldRoomKey = Checked<typeof oldRoomKey>;

export const memberWithoutKey = v.looseObject({ userId: v.string(), ts: v.optional(time) });

export type MemberWithoutKey = Checked<typeof memberWithoutKey>;

export const accessAttribute = v.looseObject({ key: v.string(), values: texts });

export type AccessAttribute = Checked<typeof accessAttribute>;

export const customFields = v.record(v.string(), v.unknown());

export type CustomFields = Checked<typeof customFields>;
