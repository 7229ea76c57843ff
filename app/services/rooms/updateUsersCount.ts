import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';

/** Stores how many people belong to a room. Never rejects: a room that the user doesn't belong to has no row. */
export async function updateUsersCount(rid: string, count: number, database: WorkspaceDatabase): Promise<void> {
	try {
		await database.write(async () => {
			const row = await getSubscriptionByRoomId(rid, database);
			if (!row || row.usersCount === count) return;
			await row.update(() => {
				row.usersCount = count;
			});
		});
	} catch (error) {
		log(error);
	}
}
