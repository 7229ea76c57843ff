/** The changes to a room's rows that bring them in step with what the workspace says. */
import type { Collection } from '@nozbe/watermelondb';
import { copiesOf } from '@/database/lookups/messages';
import { copyFields } from '@/database/models/columns';
import type { Attachment, EncryptedContent } from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import { rowsById } from '@/database/rowsById';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { Preparation, RowChanges } from '@/database/writeChanges';
import { E2E_STATUS } from '@/lib/e2eConstants';
import { timeOf } from '@/lib/time';
import { linkToCopy } from '../media/persistMessage';
import { createInRoom, type RowInRoom } from './createInRoom';
import { isDeleted } from './deletedMessages';
import { isOutdated, isOvertaken } from './messageVersions';
import type { NormalizedMessage } from './normalizeMessage';
import { keepDraftWithoutRow } from './sending/drafts';
import { prepareThreadNames } from './threads/threadNames';

interface MessageChanges {
	readonly rid: string;
	readonly update: readonly NormalizedMessage[];
	readonly remove?: readonly { readonly _id: string }[];
	/** An event also counts when it bears the same time as what is stored. The answer to a request tells no more then. */
	readonly isLive?: boolean;
	/**
	 * Whether the room's history of that time is yet to be loaded. A single message of it would stand there as if it
	 * followed the others.
	 */
	readonly isMissing?: (time: number) => boolean;
}

/** Looks up the rows, for `writeChanges`. */
export async function prepareMessages(
	database: WorkspaceDatabase,
	{ rid, update, remove = [], isLive = false, isMissing = () => false }: MessageChanges
): Promise<Preparation> {
	const table = database.get(MESSAGES_TABLE);
	const removed = new Set(remove.map(({ _id }) => _id));
	// Of two copies of a message the later one counts.
	const messages = [...new Map(update.map(message => [message._id, message])).values()].filter(
		({ _id }) => !removed.has(_id)
	);
	const rows = await rowsById(
		table,
		messages.map(({ _id }) => _id)
	);
	const names = await prepareThreadNames(database, { rid, update: messages, rows, removed });
	const others = await Promise.all([
		prepareRemoval(database, rid, removed),
		prepareThreads(database, { rid, update: messages, isLive }),
		prepareReplies(database, { rid, update: messages, isLive })
	]);
	return changes => {
		for (const message of messages) {
			const row = rows.get(message._id);
			if (!row && isMissing(timeOf(message))) continue;
			storeMessage(changes, table, names.renew(message), { rid, row });
		}
		names.renewOthers(changes);
		for (const prepare of others) prepare(changes);
	};
}

interface Place {
	readonly rid: string;
	/** Where the message is stored already. */
	readonly row?: Message;
}

export function storeMessage(
	changes: RowChanges,
	table: Collection<Message>,
	message: NormalizedMessage,
	{ rid, row }: Place
): void {
	if (!row) createReceived(changes, table, rid, message);
	else if (!isOvertaken(row, message)) changes.update(row, () => overwrite(row, message));
}

function createReceived<Row extends RowInRoom>(
	changes: RowChanges,
	table: Collection<Row>,
	rid: string,
	message: { readonly _id: string }
): void {
	if (!isDeleted(table.database, message._id)) createInRoom(changes, table, rid, { id: message._id, fields: message });
}

/** The copies of replies that their threads show. */
export const prepareReplies = (
	database: WorkspaceDatabase,
	{ update, ...place }: MessageChanges
): Promise<Preparation> =>
	prepareCopies(database.get(THREAD_MESSAGES_TABLE), {
		...place,
		update: update.flatMap(reply => (reply.tmid ? { ...reply, rid: reply.tmid } : []))
	});

/** The first messages of threads, for the list of threads. */
export const prepareThreads = (
	database: WorkspaceDatabase,
	{ update, ...place }: MessageChanges
): Promise<Preparation> =>
	prepareCopies(database.get(THREADS_TABLE), { ...place, update: update.filter(({ tlm }) => tlm) });

async function prepareCopies<Row extends MessageRecord & RowInRoom>(
	table: Collection<Row>,
	{ rid, update, isLive }: MessageChanges
): Promise<Preparation> {
	const rows = await rowsById(
		table,
		update.map(({ _id }) => _id)
	);
	return changes => {
		for (const message of update) {
			const row = rows.get(message._id);
			if (!row) createReceived(changes, table, rid, message);
			else if (isLive ? !isOvertaken(row, message) : isOutdated(row, message)) {
				changes.update(row, () => copyFields(row, newVersion(row, message)));
			}
		}
	};
}

async function prepareRemoval(
	database: WorkspaceDatabase,
	rid: string,
	ids: ReadonlySet<string>
): Promise<Preparation> {
	const rows = (await copiesOf(ids, database)).filter(({ subscription }) => subscription.id === rid);
	return changes => {
		for (const row of rows) {
			if ('draftMessage' in row) keepDraftWithoutRow(row, database);
			changes.delete(row);
		}
	};
}

/** What everybody has read stays read. */
const overwrite = (row: Message, message: NormalizedMessage): void =>
	copyFields(row, { ...newVersion(row, message), unread: row.unread !== false && message.unread });

/** With what is known here alone. */
const newVersion = (row: StoredContent, message: NormalizedMessage) => ({
	// An edited message that comes without them must not keep the old ones.
	blocks: null,
	md: null,
	...message,
	// Once the user has chosen between a message and its translation, it stays at that.
	autoTranslate: row.autoTranslate ?? message.autoTranslate,
	...contentOf(row, message)
});

interface StoredContent {
	readonly autoTranslate?: boolean | null;
	readonly msg?: string | null;
	readonly e2e?: string | null;
	readonly content?: EncryptedContent | null;
	readonly attachments?: readonly Attachment[] | null;
}

/** What this device has decrypted stays readable while the room's key isn't at hand, as right after a launch. */
function contentOf(row: StoredContent, { e2e, content, attachments }: NormalizedMessage) {
	const isKnown =
		e2e === E2E_STATUS.PENDING &&
		row.e2e === E2E_STATUS.DONE &&
		content &&
		content.ciphertext === row.content?.ciphertext;
	return isKnown
		? { msg: row.msg, e2e: row.e2e, attachments: row.attachments }
		: { attachments: keepLocalFiles(row.attachments, attachments) };
}

const MEDIA_ADDRESSES = ['image_url', 'video_url', 'audio_url', 'thumb_url'] as const;

/** A file that was downloaded or decrypted keeps its place on this device; all else is the workspace's to say. */
function keepLocalFiles(
	stored: readonly Attachment[] | null | undefined,
	sent: readonly Attachment[]
): readonly Attachment[] {
	if (!stored?.length) return sent;
	return sent.map(attachment => {
		const local = stored.find(known => MEDIA_ADDRESSES.some(name => known[name] && known[name] === attachment[name]));
		if (local?.e2e !== 'done' && !local?.title_link?.startsWith('file:')) return attachment;
		return { ...attachment, ...linkToCopy(attachment, local.title_link), e2e: local.e2e };
	});
}
