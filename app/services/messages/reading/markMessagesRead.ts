import { Q } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import { MESSAGES_TABLE } from '@/database/tables';
import { writeChanges } from '@/database/writeChanges';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

/** Everybody has read the room up to that time, in milliseconds. Never rejects: the marks come again. */
export async function markMessagesRead(
	{ rid, lastOpen }: { readonly rid: string; readonly lastOpen: number },
	{ database }: ConnectedWorkspace
): Promise<void> {
	try {
		const unread = database
			.get(MESSAGES_TABLE)
			.query(Q.where('rid', rid), Q.where('unread', true), Q.where('ts', Q.lte(lastOpen)));
		await writeChanges(database, async () => {
			const rows = await unread.fetch();
			return changes => {
				for (const row of rows) changes.update(row, () => copyFields(row, { unread: false }));
			};
		});
	} catch {
		// Nothing depends on them.
	}
}
