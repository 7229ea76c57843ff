import type {
	Attachment,
	MentionedChannel,
	Node,
	Person,
	Reaction,
	Translation,
	UrlPreview
} from '@/database/models/values';
import { CALL_STARTED } from '@/helpers/messageText';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';

/**
 * What a message row reads of its message: a record of the database, or a plain object such as a search result. Records
 * change in place; `experimentalSubscribe` tells when.
 */
export interface MessageItem {
	readonly id: string;
	readonly msg?: string | null;
	/** Absent for what somebody has written, else the kind of system message. */
	readonly t?: string | null;
	readonly ts?: Date | string | number | null;
	readonly u?: Person | null;
	readonly alias?: string | null;
	readonly role?: string | null;
	readonly avatar?: string | null;
	readonly emoji?: string | null;
	readonly groupable?: boolean | null;
	readonly status?: number | null;
	readonly tmid?: string | null;
	readonly tmsg?: string | null;
	readonly tcount?: number | null;
	readonly tlm?: Date | string | number | null;
	readonly replies?: readonly string[] | null;
	readonly drid?: string | null;
	readonly dcount?: number | null;
	readonly dlm?: Date | string | number | null;
	readonly md?: readonly Node[] | null;
	readonly mentions?: readonly Person[] | null;
	readonly channels?: readonly MentionedChannel[] | null;
	readonly comment?: string | null;
	readonly attachments?: readonly Attachment[] | null;
	readonly urls?: readonly UrlPreview[] | null;
	readonly reactions?: readonly Reaction[] | null;
	readonly blocks?: readonly Node[] | null;
	readonly unread?: boolean | null;
	readonly pinned?: boolean | null;
	readonly editedBy?: Partial<Person> | null;
	readonly e2e?: string | null;
	readonly autoTranslate?: boolean | null;
	readonly translations?: readonly Translation[] | null;
	experimentalSubscribe?(onChange: () => void): () => void;
}

const shown: Record<Exclude<keyof MessageItem, 'experimentalSubscribe'>, true> = {
	id: true,
	msg: true,
	t: true,
	ts: true,
	u: true,
	alias: true,
	role: true,
	avatar: true,
	emoji: true,
	groupable: true,
	status: true,
	tmid: true,
	tmsg: true,
	tcount: true,
	tlm: true,
	replies: true,
	drid: true,
	dcount: true,
	dlm: true,
	md: true,
	mentions: true,
	channels: true,
	comment: true,
	attachments: true,
	urls: true,
	reactions: true,
	blocks: true,
	unread: true,
	pinned: true,
	editedBy: true,
	e2e: true,
	autoTranslate: true,
	translations: true
};

/** When one of them changes, the row is drawn anew. */
export const SHOWN_FIELDS = Object.keys(shown) as (keyof MessageItem)[];

/** What the next message's row depends on. */
export const NEIGHBOUR_FIELDS: readonly (keyof MessageItem)[] = ['t', 'ts', 'u', 'groupable', 'status', 'tmid'];

/** The types that are no system messages, though they have one. */
const WRITTEN: readonly string[] = [E2E_MESSAGE_TYPE, 'discussion-created', CALL_STARTED, 'videoconf'];

export const isInfoMessage = ({ t }: Pick<MessageItem, 't'>): boolean => !!t && !WRITTEN.includes(t);
