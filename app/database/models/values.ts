/**
 * What the JSON columns hold. The fields are those that the client reads; a workspace may send more, and all of them
 * are kept.
 */
export interface Person {
	readonly _id: string;
	readonly username?: string;
	readonly name?: string;
}

interface AttachmentField {
	readonly short?: boolean;
	readonly title: string;
	readonly value: string;
}

/** A file, a quoted message or a card that an integration has added. */
export interface Attachment {
	readonly ts?: string | Date;
	readonly title?: string;
	readonly title_link?: string;
	readonly title_link_download?: boolean;
	readonly type?: string;
	readonly description?: string;
	readonly text?: string;
	readonly color?: string;
	readonly collapsed?: boolean;
	readonly message_link?: string;
	readonly author_name?: string;
	readonly author_icon?: string;
	readonly author_link?: string;
	readonly thumb_url?: string;
	readonly image_url?: string;
	readonly image_type?: string;
	readonly image_size?: number;
	readonly image_preview?: string;
	readonly image_dimensions?: { readonly width: number; readonly height: number };
	readonly video_url?: string;
	readonly video_type?: string;
	readonly video_size?: number;
	readonly audio_url?: string;
	readonly audio_type?: string;
	readonly audio_size?: number;
	readonly fields?: readonly AttachmentField[];
	readonly attachments?: readonly Attachment[];
	readonly e2e?: 'pending' | 'done';
	readonly encryption?: { readonly iv: string; readonly key: unknown };
	readonly hashes?: { readonly sha256: string };
	readonly [field: string]: unknown;
}

export interface UrlPreview {
	readonly _id: number;
	readonly title?: string;
	readonly description?: string;
	readonly image?: string;
	readonly url: string;
}

export interface Reaction {
	readonly _id: string;
	readonly emoji: string;
	readonly usernames: readonly string[];
	readonly names?: readonly string[];
}

export interface Translation {
	readonly _id: string;
	readonly language: string;
	readonly value: string;
}

export interface MentionedChannel {
	readonly _id: string;
	readonly name?: string;
	readonly fname?: string;
}

/** The encrypted form of a message. */
export interface EncryptedContent {
	readonly algorithm: string;
	readonly ciphertext: string;
	readonly [field: string]: unknown;
}

/** A block of a server's app, or a node of a parsed text: their readers know the kinds. */
export interface Node {
	readonly type: string;
	readonly [field: string]: unknown;
}

/** A room's last message, as the rooms list shows it. */
export interface LastMessage {
	readonly _id: string;
	readonly rid: string;
	readonly msg?: string;
	readonly t?: string;
	readonly ts?: string | Date;
	readonly u?: Person;
	readonly alias?: string;
	readonly attachments?: readonly Attachment[];
	readonly pinned?: boolean;
	readonly e2e?: string;
	readonly [field: string]: unknown;
}

export interface Visitor {
	readonly _id?: string;
	readonly username?: string;
	readonly name?: string;
	readonly token?: string;
	readonly status?: string;
	readonly [field: string]: unknown;
}

export interface RoomSource {
	readonly type: string;
	readonly id?: string;
	readonly alias?: string;
	readonly label?: string;
	readonly sidebarIcon?: string;
	readonly defaultIcon?: string;
	readonly destination?: string;
}

export interface OldRoomKey {
	readonly e2eKeyId: string;
	readonly E2EKey: string;
	readonly ts?: string | Date;
}

export interface MemberWithoutKey {
	readonly userId: string;
	readonly ts?: string | Date;
}

export interface AccessAttribute {
	readonly key: string;
	readonly values: readonly string[];
}

export type CustomFields = Readonly<Record<string, unknown>>;
