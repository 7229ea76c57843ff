/**
 * A room's list may end at an earlier time than now: at the gap above the messages around an old one, or at that message
 * itself. That time, in milliseconds, is the anchor.
 */
import { tsToMs } from '@/i18n/dateLib';
import type { loadSurroundingMessages } from '@/services/messages/chunks';
import { MessageTypeLoad } from '@/services/messages/loaderRows';
import type { MessageInfo } from '@/services/messages/lookups';
import type { RoomServices } from '@/services/messages/roomServices';

interface AnchorServices extends Pick<typeof RoomServices, 'getLocalAnchorTs'> {
	readonly loadSurroundingMessages: typeof loadSurroundingMessages;
}

interface Row {
	readonly t?: string | null;
	readonly ts: Date | string | number;
}

/** The row stands for newer messages that aren't stored yet. */
export const isNewerLoader = ({ t }: Pick<Row, 't'>): boolean => t === MessageTypeLoad.NEXT_CHUNK;

/** Up to where the list can reach: the newest gap among the rows, or nothing when there is none. */
export function raiseOrRelease(
	rows: readonly Row[],
	bound: number | undefined = Number.NEGATIVE_INFINITY
): number | undefined {
	const gaps = rows.filter(isNewerLoader).map(({ ts }) => tsToMs(ts));
	return gaps.length ? Math.max(...gaps, bound) : undefined;
}

/** Where the list has to end to show a message. Nothing when it shows the message already, or a thread's reply. */
export async function resolveJumpAnchor(
	rid: string,
	{ id, tmid, ts = Number.NaN, fromServer }: Pick<MessageInfo, 'id' | 'tmid' | 'ts' | 'fromServer'>,
	isInWindow: boolean,
	services: AnchorServices
): Promise<number | undefined> {
	if (tmid || !rid || isInWindow) return undefined;
	if (fromServer) await services.loadSurroundingMessages({ messageId: id, rid });
	const time = tsToMs(ts);
	const gap = await services.getLocalAnchorTs(rid, time);
	// Without a gap the list ends at the message itself, and grows from there towards the newest one.
	return gap ?? (Number.isFinite(time) ? time : undefined);
}
