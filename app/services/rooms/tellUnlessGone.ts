import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { tellFailure } from '@/helpers/alerts';
import log from '@/lib/log';
import { sleep } from '@/lib/waits/sleep';
import { isNetworkLost } from '@/platform/lostNetwork';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';

interface Wish {
	/** In place of what the error itself says. */
	readonly words?: string;
	/** For somebody who wants something else than to part with the room. */
	readonly isFulfilled?: (room: Subscription) => boolean;
}

/** The workspace may have heard it although its answer was lost, and tells of the room in a moment. */
const NEWS_DELAY = 1000;

/**
 * For somebody who wanted to part with a room: they leave it, or close a customer's chat. Somebody else may have been
 * quicker, and then there is nothing left to do. Resolves to whether that is so.
 */
export async function tellUnlessGone(
	error: unknown,
	rid: string,
	{ database }: ConnectedWorkspace,
	{ words, isFulfilled }: Wish = {}
): Promise<boolean> {
	if (isNetworkLost(error)) await sleep(NEWS_DELAY);
	const room = await getSubscriptionByRoomId(rid, database);
	const isDone = !room || isFulfilled?.(room) === true;
	if (isDone) log(error);
	else tellFailure(error, words);
	return isDone;
}
