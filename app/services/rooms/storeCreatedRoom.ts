import { findOrNull } from '@/database/lookups/findOrNull';
import { copyFields } from '@/database/models/columns';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import log from '@/lib/log';
import type { CreatedRoom } from '@/store/types';

/**
 * Puts a room that the user has just created among their rooms, so that it can be opened before the workspace has
 * announced it. The announcement overwrites the row. Never rejects: the room is there, whatever becomes of the row.
 */
export async function storeCreatedRoom(room: CreatedRoom, database: WorkspaceDatabase): Promise<void> {
	const { rid } = room;
	const now = new Date();
	try {
		const rooms = database.get(SUBSCRIPTIONS_TABLE);
		await writeChanges(database, async () => {
			// The announcement may have been quicker.
			const stored = await findOrNull(rooms, rid);
			return changes => {
				if (stored) return;
				const fields = { ts: now, ls: now, roomUpdatedAt: now, ...room, _id: rid, open: true };
				changes.create(rooms, rid, row => copyFields(row, fields));
			};
		});
	} catch (error) {
		log(error);
	}
}
