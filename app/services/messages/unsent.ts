import { Q } from '@nozbe/watermelondb';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, UPLOADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { readUploadText } from '../uploads/uploadRows';
import { messagesStatus } from './status';

const UNSENT: readonly number[] = [messagesStatus.TEMP, messagesStatus.ERROR];

export const isUnsent = ({ status }: { readonly status?: number | null }): boolean => UNSENT.includes(status ?? -1);

/** What the user has written in the room, in its threads and to files, as far as the workspace hasn't got it. */
export async function unsentTexts(rid: string, database: WorkspaceDatabase): Promise<string[]> {
	const isLeft = Q.where('status', Q.oneOf([...UNSENT]));
	const [inRoom, inThreads, uploads] = await Promise.all([
		database.get(MESSAGES_TABLE).query(Q.where('rid', rid), isLeft).fetch(),
		database.get(THREAD_MESSAGES_TABLE).query(Q.where('subscription_id', rid), isLeft).fetch(),
		database.get(UPLOADS_TABLE).query(Q.where('rid', rid)).fetch()
	]);
	// A reply may stand in the room as well.
	const messages = new Map([...inRoom, ...inThreads].map(row => [row.id, row]));
	const written = [...messages.values()].sort((one, other) => Number(one.ts) - Number(other.ts));
	const toFiles = uploads.flatMap(({ id, description }) => [readUploadText(id, database), description ?? '']);
	return [...written.map(({ msg }) => msg ?? ''), ...toFiles];
}
