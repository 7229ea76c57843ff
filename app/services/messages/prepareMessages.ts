/** The changes to a room's rows that bring them in step with what the workspace says. */
import type { Collection } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import type { Attachment, EncryptedContent } from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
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
export async function prepareReplies(
	database: WorkspaceDatabase,
	{ rid, update, isLive = false }: MessageChanges
): Promise<Preparation> {
	const table = database.get(THREAD_MESSAGES_TABLE);
	const replies = update.filter(({ tmid }) => tmid);
	const rows = await rowsById(
		table,
		replies.map(({ _id }) => _id)
	);
	return changes => {
		for (const reply of replies) {
			const fields = { ...reply, rid: reply.tmid };
			const row = rows.get(reply._id);
			if (!row) {
				createReceived(changes, table, rid, fields);
			} else if (isLive ? !isOvertaken(row, reply) : isOutdated(row, reply)) {
				const known = { ...readingChoiceOf(row, reply), ...contentOf(row, reply) };
				changes.update(row, () => copyFields(row, { ...EMPTIED, ...fields, ...known }));
			}
		}
	};
}

/** The first messages of threads, for the list of threads. */
export async function prepareThreads(
	database: WorkspaceDatabase,
	{ rid, update, isLive }: MessageChanges
): Promise<Preparation> {
	const table = database.get(THREADS_TABLE);
	const parents = update.filter(({ tlm }) => tlm);
	const rows = await rowsById(
		table,
		parents.map(({ _id }) => _id)
	);
	return changes => {
		for (const parent of parents) {
			const row = rows.get(parent._id);
			if (!row) createReceived(changes, table, rid, parent);
			else if (isLive ? !isOvertaken(row, parent) : isOutdated(row, parent)) {
				changes.update(row, () =>
					copyFields(row, { ...EMPTIED, ...parent, ...readingChoiceOf(row, parent), ...contentOf(row, parent) })
				);
			}
		}
	};
}

async function prepareRemoval(
	database: WorkspaceDatabase,
	rid: string,
	ids: ReadonlySet<string>
): Promise<Preparation> {
	const found = await Promise.all([
		rowsById(database.get(MESSAGES_TABLE), ids),
		rowsById(database.get(THREADS_TABLE), ids),
		rowsById(database.get(THREAD_MESSAGES_TABLE), ids)
	]);
	const rows = found.flatMap(some => [...some.values()]).filter(({ subscription }) => subscription.id === rid);
	return changes => {
		for (const row of rows) changes.delete(row);
	};
}

/** An edited message that comes without them must not keep the old ones. */
const EMPTIED = { blocks: null, md: null };

function overwrite(row: Message, message: NormalizedMessage): void {
	copyFields(row, {
		...EMPTIED,
		...message,
		...readingChoiceOf(row, message),
		...contentOf(row, message),
		// What everybody has read stays read.
		unread: row.unread !== false && message.unread
	});
}

/** Once the user has chosen between a message and its translation, a new version of the message leaves it at that. */
const readingChoiceOf = (row: { readonly autoTranslate?: boolean | null }, message: NormalizedMessage) => ({
	autoTranslate: row.autoTranslate ?? message.autoTranslate
});

interface StoredContent {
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
