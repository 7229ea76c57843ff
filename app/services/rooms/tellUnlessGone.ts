import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { tellFailure } from '@/helpers/alerts';
import log from '@/lib/log';

/**
 * For somebody who wanted to part with a room: they leave it, or close a customer's chat. Somebody else may have been
 * quicker, and then there is nothing left to do.
 */
export async function tellUnlessGone(
	error: unknown,
	rid: string,
	database: WorkspaceDatabase,
	words?: string
): Promise<void> {
	if (await getSubscriptionByRoomId(rid, database)) tellFailure(error, words);
	else log(error);
}
