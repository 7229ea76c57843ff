import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { tellFailure } from '@/helpers/alerts';
import log from '@/lib/log';
import { sleep } from '@/lib/waits/sleep';
import { isNetworkLost } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

/** The workspace may have heard it although its answer was lost, and tells of the room in a moment. */
const NEWS_DELAY = 1000;

/**
 * For somebody who wanted to part with a room: they leave it, or close a customer's chat. Somebody else may have been
 * quicker, and then there is nothing left to do. Resolves to whether the room is gone.
 */
export async function tellUnlessGone(
	error: unknown,
	rid: string,
	{ database }: ConnectedWorkspace,
	words?: string
): Promise<boolean> {
	if (isNetworkLost(error)) await sleep(NEWS_DELAY);
	const isGone = !(await getSubscriptionByRoomId(rid, database));
	if (isGone) log(error);
	else tellFailure(error, words);
	return isGone;
}
