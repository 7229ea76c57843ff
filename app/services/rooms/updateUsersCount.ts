import { changeRow } from '@/database/changeRow';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';

/** Stores how many people belong to a room. Never rejects: a room that the user doesn't belong to has no row. */
export const updateUsersCount = (rid: string, usersCount: number, database: WorkspaceDatabase): Promise<void> =>
	changeRow(database.get(SUBSCRIPTIONS_TABLE), rid, row => row.usersCount !== usersCount && { usersCount }).catch(log);
