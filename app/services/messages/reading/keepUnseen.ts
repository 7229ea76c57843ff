/**
 * A workspace marks all as read that has come in by the time it hears of a reading. On a slow network that may be more than
 * the user has seen before they left. It becomes unread again, unless they have gone on reading on another device.
 */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { toTime } from '@/lib/time';
import { sleep } from '@/lib/waits/sleep';
import { NoAnswerError } from '@/platform/lostNetwork';
import { markAsUnread } from '@/server/calls/messages';
import type { ServerSubscription } from '@/server/calls/rooms';
import { askAboutRoom } from '@/server/calls/uploads';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import { isRefusal } from '@/store/callFailure';
import { goingOn } from '../../session/goingOn';

/** What the workspace tells of a room is stored a moment later. */
export const TOLD_BY = 2000;

const NEVER = Number.NEGATIVE_INFINITY;

/** By room: when it was read the last two times, on whichever device. */
const endsIn = keptFor(() => new Map<string, readonly [number, number]>());

const endsOf = (rid: string, workspace: ConnectedWorkspace) => endsIn(workspace).get(rid) ?? [NEVER, NEVER];

/** The workspace tells up to when the room has been read, here or on another device. */
export function noteReading({ rid, alert, ls }: ServerSubscription, workspace: ConnectedWorkspace): void {
	const [, last] = endsOf(rid, workspace);
	const end = toTime(ls);
	if (!alert && end > last) endsIn(workspace).set(rid, [last, end]);
}

export const lastReading = (rid: string, workspace: ConnectedWorkspace): number => endsOf(rid, workspace)[1];

/** All in milliseconds. */
interface ToldReading {
	/** The time of the newest message that the user has seen. */
	readonly seen: number;
	/** The `lastReading` before the workspace was told. */
	readonly before: number;
	/** When it had been told, as far as this device knows. */
	readonly told: number;
}

/** @param isLeft Whether the user is still away, and nothing has followed that reading. */
export function keepUnseen(
	rid: string,
	reading: ToldReading,
	isLeft: () => boolean,
	workspace: ConnectedWorkspace
): void {
	// A connection that has only just come back may be lost again before that, and the user may go on to another workspace.
	workspace.catchUps.finish(async signal => {
		if (workspace.isCurrent()) await sleep(TOLD_BY, signal);
		try {
			if (isLeft()) await markUnseen(rid, reading, workspace);
		} catch (error) {
			// Once they have left, a later attempt might undo what they have read on another device by then.
			if (workspace.isCurrent() && !isRefusal(error)) throw error;
			log(error);
		}
	});
}

async function markUnseen(
	rid: string,
	{ seen, before, told }: ToldReading,
	workspace: ConnectedWorkspace
): Promise<void> {
	const { lastMessage, alert, ls } = await latestOf(rid, workspace);
	const { _id, ts, t, u } = lastMessage ?? {};
	const [readBefore, readLast] = endsOf(rid, workspace);
	// The workspace's own time of this reading is exact, but after another one elsewhere it isn't known which is which.
	const end = readBefore === before && readLast > before ? readLast : told;
	const isSwept = toTime(ts) > Math.max(seen, readBefore) && toTime(ts) <= end;
	const isNews = _id && isSwept && (!t || t === E2E_MESSAGE_TYPE) && u?._id !== workspace.user.id;
	// While this device was offline they may have read on elsewhere. Here the time is known only roughly.
	const isReadSince = toTime(ls) > end + TOLD_BY;
	if (isNews && !alert && !isReadSince) await markAsUnread({ messageId: _id }, goingOn(workspace));
}

async function latestOf(
	rid: string,
	workspace: ConnectedWorkspace
): Promise<Partial<Pick<Subscription, 'lastMessage' | 'alert' | 'ls'>>> {
	// Nothing is stored any more of what comes in there.
	if (!workspace.isCurrent()) return { lastMessage: (await askAboutRoom(workspace, rid)).lastMessage };
	// What it has told by now has come, too.
	if (!(await workspace.client.ddp.probe())) throw new NoAnswerError();
	return (await getSubscriptionByRoomId(rid, workspace.database)) ?? {};
}
