/** Turns a message as the workspace sends it into what the database holds and the screens read. */
import type { Attachment, Reaction, Translation, UrlPreview } from '@/database/models/values';
import { dateLib } from '@/i18n/dateLib';
import type { ServerMessage } from '@/server/messages';
import { messagesStatus } from './status';
import { parseUrls } from './urlPreviews';

export interface NormalizedMessage extends ServerMessage {
	readonly attachments: readonly Attachment[];
	readonly reactions: readonly Reaction[];
	readonly urls: readonly UrlPreview[];
	readonly unread: boolean;
	readonly _updatedAt: Date | string | number;
}

/** For every message that the workspace has sent, which is thereby delivered. */
export const buildMessage = (message: ServerMessage): NormalizedMessage =>
	normalizeMessage({ ...message, status: messagesStatus.SENT });

export function normalizeMessage(message: ServerMessage): NormalizedMessage {
	const { _id, starred, _updatedAt } = message;
	return {
		...message,
		...translationsOf(message),
		attachments: normalizeAttachments(message.attachments),
		reactions: listReactions(_id, message.reactions),
		urls: Array.isArray(message.urls) ? parseUrls(message.urls) : [],
		unread: Boolean(message.unread),
		// The workspace lists who has starred the message, as far as the user may know.
		...(Boolean(starred) && { starred: !Array.isArray(starred) || starred.length > 0 }),
		_updatedAt: _updatedAt ?? new Date()
	};
}

function normalizeAttachments(attachments: unknown): Attachment[] {
	if (!Array.isArray(attachments)) return [];
	return (attachments as readonly (Attachment | null)[]).flatMap(attachment =>
		attachment
			? {
					...attachment,
					fields: attachment.fields ?? [],
					...(attachment.ts && { ts: dateLib(attachment.ts).toDate() }),
					attachments: normalizeAttachments(attachment.attachments)
				}
			: []
	);
}

/** The workspace sends them by emoji. */
function listReactions(messageId: string, reactions: unknown): readonly Reaction[] {
	if (Array.isArray(reactions)) return reactions;
	return Object.entries((reactions ?? {}) as Readonly<Record<string, Omit<Reaction, '_id' | 'emoji'>>>).map(
		([emoji, { usernames, names }]) => ({ _id: messageId + emoji, emoji, usernames, names })
	);
}

/** The workspace sends them by language, and an empty record when there are none. */
function translationsOf({ _id, translations }: ServerMessage): {
	readonly translations?: readonly Translation[];
	readonly autoTranslate?: true;
} {
	if (Array.isArray(translations)) return {};
	const entries = Object.entries((translations ?? {}) as Readonly<Record<string, string>>);
	if (!entries.length) return {};
	return {
		translations: entries.map(([language, value]) => ({ _id: _id + language, language, value })),
		autoTranslate: true
	};
}
