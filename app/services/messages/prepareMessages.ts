/** The changes to a room's rows that bring them in step with what the workspace says. */
import type { Collection, Model } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import type { Attachment } from '@/database/models/values';
import type { Message } from '@/database/models/workspace/Message';
import { prepareChange } from '@/database/prepareRow';
import { rowsById } from '@/database/rowsById';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { timeOf, toTime } from '@/lib/time';
import type { NormalizedMessage } from './normalizeMessage';
import { prepareInRoom } from './prepareInRoom';
import { messagesStatus } from './status';

interface MessageChanges {
	readonly rid: string;
	readonly update: readonly NormalizedMessage[];
	readonly remove?: readonly { readonly _id: string }[];
	/** An event is always newer than what is stored; the answer to a request may have been overtaken by one. */
	readonly isLive?: boolean;
	/**
	 * Whether the room's history of that time is yet to be loaded. A single message of it would stand there as if it
	 * followed the others.
	 */
	readonly isMissing?: (time: number) => boolean;
}

/** To be called inside the write that stores the changes: another one may just have created some of the rows. */
export async function prepareMessages(
	database: WorkspaceDatabase,
	{ rid, update, remove = [], isLive = false, isMissing = () => false }: MessageChanges
): Promise<Model[]> {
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
	return [
		...(await prepareRemoval(database, rid, removed)),
		...messages.flatMap(message => {
			const row = rows.get(message._id);
			// The history of a room doesn't bring the replies of its threads.
			if (!row && !message.tmid && isMissing(timeOf(message))) return [];
			return prepareMessage(table, message, { rid, row, isLive });
		}),
		...(await prepareThreads(database, { rid, update: messages, isLive })),
		...(await prepareReplies(database, { rid, update: messages, isLive }))
	];
}

interface Place {
	readonly rid: string;
	/** Where the message is stored already. */
	readonly row?: Message;
	readonly isLive?: boolean;
}

export function prepareMessage(
	table: Collection<Message>,
	message: NormalizedMessage,
	{ rid, row, isLive = false }: Place
): Model[] {
	if (!row) return [prepareInRoom(table, rid, { id: message._id, fields: message })];
	return !isLive && isOvertaken(row, message) ? [] : prepareChange(row, () => overwrite(row, message));
}

/** The copies of replies that their threads show. */
export async function prepareReplies(
	database: WorkspaceDatabase,
	{ rid, update, isLive = false }: MessageChanges
): Promise<Model[]> {
	const table = database.get(THREAD_MESSAGES_TABLE);
	const replies = update.filter(({ tmid }) => tmid);
	const rows = await rowsById(
		table,
		replies.map(({ _id }) => _id)
	);
	return replies.flatMap(reply => {
		const fields = { ...reply, rid: reply.tmid };
		const row = rows.get(reply._id);
		if (!row) return prepareInRoom(table, rid, { id: reply._id, fields });
		if (!isLive && !isOutdated(row, reply)) return [];
		const attachments = keepLocalFiles(row.attachments, reply.attachments);
		return prepareChange(row, () => copyFields(row, { ...fields, attachments }));
	});
}

/** The first messages of threads, for the list of threads. */
async function prepareThreads(database: WorkspaceDatabase, { rid, update, isLive }: MessageChanges): Promise<Model[]> {
	const table = database.get(THREADS_TABLE);
	const parents = update.filter(({ tlm }) => tlm);
	const rows = await rowsById(
		table,
		parents.map(({ _id }) => _id)
	);
	return parents.flatMap(parent => {
		const row = rows.get(parent._id);
		if (!row) return prepareInRoom(table, rid, { id: parent._id, fields: parent });
		return isLive || isOutdated(row, parent) ? prepareChange(row, () => copyFields(row, parent)) : [];
	});
}

async function prepareRemoval(database: WorkspaceDatabase, rid: string, ids: ReadonlySet<string>): Promise<Model[]> {
	if (!ids.size) return [];
	const found = await Promise.all([
		rowsById(database.get(MESSAGES_TABLE), ids),
		rowsById(database.get(THREADS_TABLE), ids),
		rowsById(database.get(THREAD_MESSAGES_TABLE), ids)
	]);
	return found
		.flatMap(rows => [...rows.values()])
		.filter(({ subscription }) => subscription.id === rid)
		.map(row => row.prepareDestroyPermanently());
}

function overwrite(row: Message, message: NormalizedMessage): void {
	copyFields(row, {
		// An edited message that comes without them must not keep the old ones.
		blocks: null,
		md: null,
		...message,
		attachments: keepLocalFiles(row.attachments, message.attachments),
		// What everybody has read stays read.
		unread: row.unread !== false && message.unread
	});
}

interface StoredVersion {
	readonly status?: number | null;
	readonly _updatedAt: Date;
}

/** A row written here bears this device's time, so it says nothing until the workspace's copy has come. */
const isOutdated = (row: StoredVersion, message: NormalizedMessage): boolean =>
	row.status !== messagesStatus.SENT || toTime(message._updatedAt) > toTime(row._updatedAt);

/** While a request was under way, an event has brought a later version of the message than the answer does. */
const isOvertaken = (row: StoredVersion, message: NormalizedMessage): boolean =>
	row.status === messagesStatus.SENT && toTime(message._updatedAt) < toTime(row._updatedAt);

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
		return { ...attachment, title_link: local.title_link, e2e: local.e2e };
	});
}
