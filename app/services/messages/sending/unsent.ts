import { Q } from '@nozbe/watermelondb';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, UPLOADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { readUploadNote } from '../../uploads/uploadRows';
import { messagesStatus } from '../status';

const UNSENT: readonly number[] = [messagesStatus.TEMP, messagesStatus.ERROR];

export const isUnsent = ({ status }: { readonly status?: number | null }): boolean => UNSENT.includes(status ?? -1);

/** The user has agreed to lose these with their room. */
export const givenUp = new WeakSet<object>();

/** What the workspace hasn't got, of one room or of all: messages, replies in threads, and files. */
export async function unsentRows(database: WorkspaceDatabase, rid?: string) {
	const isLeft = Q.where('status', Q.oneOf([...UNSENT]));
	const of = (column: string) => (rid === undefined ? [] : [Q.where(column, rid)]);
	const [inRooms, inThreads, uploads] = await Promise.all([
		database
			.get(MESSAGES_TABLE)
			.query(isLeft, ...of('rid'))
			.fetch(),
		database
			.get(THREAD_MESSAGES_TABLE)
			.query(isLeft, ...of('subscription_id'))
			.fetch(),
		database
			.get(UPLOADS_TABLE)
			.query(...of('rid'))
			.fetch()
	]);
	return { inRooms, inThreads, uploads };
}

/** What the user has written there, also to files. */
export async function unsentTexts(database: WorkspaceDatabase, rid?: string): Promise<string[]> {
	const { inRooms, inThreads, uploads } = await unsentRows(database, rid);
	// A reply may stand in the room as well.
	const messages = new Map([...inRooms, ...inThreads].map(row => [row.id, row]));
	const written = [...messages.values()].sort((one, other) => Number(one.ts) - Number(other.ts));
	const toFiles = uploads.flatMap(({ id, description }) => [readUploadNote(id, database).msg ?? '', description ?? '']);
	return [...written.map(({ msg }) => msg ?? ''), ...toFiles];
}

/** What the user would know it by: files also have names. */
export async function describeUnsent(database: WorkspaceDatabase, rid?: string): Promise<string[]> {
	const { uploads } = await unsentRows(database, rid);
	return [...(await unsentTexts(database, rid)), ...uploads.map(({ name }) => name ?? '')].filter(Boolean);
}
