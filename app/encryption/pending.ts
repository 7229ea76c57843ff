/**
 * What came before its room's key was at hand. It lies in the database as it came, and is read once the key is there. That
 * takes a while, so what has changed meanwhile is left alone.
 */
import { type Model, Q } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import type { Message } from '@/database/models/workspace/Message';
import type { Thread } from '@/database/models/workspace/Thread';
import type { ThreadMessage } from '@/database/models/workspace/ThreadMessage';
import {
	MESSAGES_TABLE,
	ROOM_COLUMNS,
	SUBSCRIPTIONS_TABLE,
	THREAD_MESSAGES_TABLE,
	THREADS_TABLE
} from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import { inParts } from '@/lib/inParts';
import { sleep } from '@/lib/waits/sleep';
import { decrypt } from './formats/messages';
import type { RoomKeyring } from './roomKey';

type KeyringOf = (rid: string) => Promise<RoomKeyring | null>;

type PendingMessage = Message | Thread | ThreadMessage;

/** More rows in one write would hold up the page, where somebody may be typing. */
const PART = 50;

/** In milliseconds. What has just been read is shown before the page goes on with what is further up. */
const PAUSE = 40;

/** Of these rooms or of all. The newest come first: they are what people look at. */
export async function decryptPendingMessages(
	database: WorkspaceDatabase,
	keyringOf: KeyringOf,
	rids?: readonly string[]
): Promise<void> {
	// They needn't wait until all that there is has come from the database.
	await decryptInParts(database, keyringOf, await findPending(database, { rids, most: PART }));
	await decryptInParts(database, keyringOf, await findPending(database, { rids }));
	// What was being stored meanwhile may have missed its key by a moment.
	await decryptInParts(database, keyringOf, await database.read(() => findPending(database, { rids })));
}

async function decryptInParts(
	database: WorkspaceDatabase,
	keyringOf: KeyringOf,
	rows: PendingMessage[]
): Promise<void> {
	rows.sort((one, other) => other.ts.getTime() - one.ts.getTime());
	for (const some of inParts(rows, PART)) {
		await decryptRows(database, keyringOf, some);
		await sleep(PAUSE);
	}
}

async function decryptRows(
	database: WorkspaceDatabase,
	keyringOf: KeyringOf,
	rows: readonly PendingMessage[]
): Promise<void> {
	const read = await Promise.all(rows.map(row => readRow(row, keyringOf)));
	const readable = read.flatMap(one => one ?? []);
	if (!readable.length) return;
	await writeChanges(database, async () => {
		const ids = readable.map(({ row }) => row.id);
		const left = new Set<Model>(await findPending(database, { ids }));
		return changes => {
			for (const { row, locked, fields } of readable) {
				if (left.has(row) && (row.content ?? row.msg) === locked)
					changes.update<Model>(row, () => copyFields<Model>(row, fields));
			}
		};
	});
	await nameThreads(
		database,
		readable.flatMap(({ row }) => (row.tcount ? row : []))
	);
}

/** The replies that were read before the first message of their thread. */
async function nameThreads(database: WorkspaceDatabase, heads: readonly PendingMessage[]): Promise<void> {
	if (!heads.length) return;
	const names = new Map(heads.map(({ id, msg, attachments }) => [id, msg || attachments?.[0]?.title]));
	const replies = database.get(MESSAGES_TABLE).query(Q.where('tmid', Q.oneOf([...names.keys()])));
	await writeChanges(database, async () => {
		const rows = await replies.fetch();
		return changes => {
			for (const row of rows) changes.update(row, () => copyFields(row, { tmsg: names.get(row.tmid ?? '') }));
		};
	});
}

interface Pending {
	readonly rids?: readonly string[];
	readonly ids?: readonly string[];
	/** So many of each kind, the newest. */
	readonly most?: number;
}

async function findPending(database: WorkspaceDatabase, { rids, ids, most }: Pending): Promise<PendingMessage[]> {
	const isPending = [
		...(ids ? [Q.where('id', Q.oneOf([...ids]))] : []),
		Q.where('t', E2E_MESSAGE_TYPE),
		Q.or(Q.where('e2e', null), Q.where('e2e', E2E_STATUS.PENDING)),
		...(most ? [Q.sortBy('ts', Q.desc), Q.take(most)] : [])
	] as const;
	const find = (table: keyof typeof ROOM_COLUMNS) => {
		const isInRoom = rids ? [Q.where(ROOM_COLUMNS[table], Q.oneOf([...rids]))] : [];
		return database
			.get(table)
			.query([...isInRoom, ...isPending])
			.fetch();
	};
	const rows = await Promise.all([find(MESSAGES_TABLE), find(THREADS_TABLE), find(THREAD_MESSAGES_TABLE)]);
	return rows.flat();
}

async function readRow(row: PendingMessage, keyringOf: KeyringOf) {
	const { id: _id, t, e2e, msg, attachments, content } = row;
	const keyring = await keyringOf(row.subscription.id ?? '');
	const read = keyring && (await decrypt(keyring, { _id, t, e2e, msg, attachments, content }));
	if (read?.e2e !== E2E_STATUS.DONE) return undefined;
	return { row, locked: content ?? msg, fields: { msg: read.msg, attachments: read.attachments, e2e: read.e2e } };
}

/** The last messages that the rooms list shows. */
export async function decryptPendingSubscriptions(
	database: WorkspaceDatabase,
	keyringOf: KeyringOf,
	rids?: readonly string[]
): Promise<void> {
	const isMeant = rids ? [Q.where('id', Q.oneOf([...rids]))] : [];
	const encrypted = database.get(SUBSCRIPTIONS_TABLE).query(Q.where('encrypted', true), ...isMeant);
	const rows = await encrypted.fetch();
	const read = await Promise.all(
		rows.map(async row => {
			const { lastMessage } = row;
			if (lastMessage?.t !== E2E_MESSAGE_TYPE || lastMessage.e2e === E2E_STATUS.DONE) return [];
			const keyring = await keyringOf(row.id);
			const opened = keyring && (await decrypt(keyring, lastMessage));
			return opened?.e2e === E2E_STATUS.DONE ? [{ row, lastMessage, opened }] : [];
		})
	);
	const readable = read.flat();
	if (!readable.length) return;
	await writeChanges(database, async () => {
		const left = new Set(await encrypted.fetch());
		return changes => {
			for (const { row, lastMessage, opened } of readable) {
				if (!left.has(row) || row.lastMessage !== lastMessage) continue;
				changes.update(row, () => copyFields(row, { lastMessage: opened }));
			}
		};
	});
}
