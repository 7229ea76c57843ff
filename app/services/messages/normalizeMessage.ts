/** Turns a message as the workspace sends it into what the database holds and the screens read. */
import type { LooseObjectSchema } from 'valibot';
import type { Attachment, Reaction, Translation, UrlPreview } from '@/database/models/values';
import { normalizeAttachments } from '@/helpers/receivedAttachments';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import type { Checked } from '@/lib/schema';
import type { ServerMessage, serverMessage } from '@/server/calls/messages';
import { messagesStatus } from './status';
import { parseUrls } from './urlPreviews';

/** What the workspace sends in another form than the screens read. */
type Rewritten = 't' | 'attachments' | 'reactions' | 'translations' | 'urls' | 'starred' | 'unread' | '_updatedAt';

/** Of links and of reactions. Nobody reads more of them, and each is drawn in one go. */
const MOST_EXTRAS = 100;

type KeptFields = Omit<(typeof serverMessage)['entries'], Rewritten>;

export interface NormalizedMessage extends Checked<LooseObjectSchema<KeptFields, undefined>> {
	readonly t?: string | null;
	readonly attachments: readonly Attachment[];
	readonly reactions: readonly Reaction[];
	readonly translations?: readonly Translation[];
	readonly urls: readonly UrlPreview[];
	readonly starred?: boolean;
	readonly unread: boolean;
	readonly _updatedAt: Date | string | number;
}

/** For every message that the workspace has sent, which is thereby delivered. */
export const buildMessage = (message: ServerMessage): NormalizedMessage => ({
	...normalizeMessage(message),
	...(message.t === E2E_MESSAGE_TYPE && NOT_READABLE),
	status: messagesStatus.SENT,
	// A plain message must not keep the mark of an encrypted one, which this device may have expected.
	t: message.t ?? null,
	// Only this device can say that it has read an encrypted message.
	e2e: message.t === E2E_MESSAGE_TYPE ? E2E_STATUS.PENDING : null
});

/**
 * What workspaces make of a text. Of an encrypted one they can't, so it would only say something else in the text's place,
 * or beside it.
 */
const NOT_READABLE = { md: null, blocks: null, urls: [], translations: [] };

export function normalizeMessage(message: ServerMessage): NormalizedMessage {
	const { _id, attachments, reactions, translations, urls, starred, _updatedAt, ...kept } = message;
	return {
		...kept,
		_id,
		...listTranslations(_id, translations),
		attachments: normalizeAttachments(attachments),
		reactions: listReactions(_id, reactions),
		urls: parseUrls(urls ?? []).slice(0, MOST_EXTRAS),
		unread: Boolean(message.unread),
		// The workspace lists who has starred the message, as far as the user may know.
		...(starred && { starred: starred === true || starred.length > 0 }),
		_updatedAt: _updatedAt ?? new Date()
	};
}

/** The workspace sends them by emoji. */
const listReactions = (messageId: string, reactions: ServerMessage['reactions']): Reaction[] =>
	Object.entries(reactions ?? {})
		.slice(0, MOST_EXTRAS)
		.map(([emoji, { usernames, names }]) => ({
			_id: messageId + emoji,
			emoji,
			usernames,
			names
		}));

/** The workspace sends them by language, and an empty record when there are none. */
function listTranslations(messageId: string, translations: ServerMessage['translations']) {
	const entries = Object.entries(translations ?? {});
	if (!entries.length) return {};
	return {
		translations: entries.map(([language, value]) => ({ _id: messageId + language, language, value })),
		autoTranslate: true
	};
}
