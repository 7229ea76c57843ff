/**
 * A room's list may end at an earlier time than now: at the gap above the messages around an old one, or at that message
 * itself. That time, in milliseconds, is the anchor.
 */
import { tsToMs } from '@/i18n/dateLib';
import { timeOf } from '@/lib/time';
import { withLimit } from '@/lib/waits/withLimit';
import type { loadSurroundingMessages } from '@/services/messages/history/chunks';
import { MessageTypeLoad } from '@/services/messages/history/loaderRows';
import type { MessageInfo } from '@/services/messages/lookups';
import type { RoomServices } from '@/services/messages/roomServices';

interface AnchorServices extends Pick<typeof RoomServices, 'getLocalAnchorTs'> {
	loadSurroundingMessages(
		place: Parameters<typeof loadSurroundingMessages>[0]
	): ReturnType<typeof loadSurroundingMessages>;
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
	const gaps = timesOfGaps(rows);
	return gaps.length ? Math.max(...gaps, bound) : undefined;
}

const timesOfGaps = (rows: readonly Row[]): number[] => rows.filter(isNewerLoader).map(({ ts }) => tsToMs(ts));

interface ChunkRow extends Row {
	readonly id: string;
}

/** The nearest gap above a message, among the rows that came with it. */
export function anchorForTarget(rows: readonly ChunkRow[], targetId: string): number | undefined {
	const target = rows.find(({ id }) => id === targetId);
	if (!target) return undefined;
	const above = timesOfGaps(rows).filter(gap => gap > tsToMs(target.ts));
	return above.length ? Math.min(...above) : undefined;
}

/** Nothing where the rows around the message reach up to others that were stored before, or to the newest one. */
export function anchorForServerChunk(
	rows: readonly ChunkRow[],
	targetId: string,
	targetTime: number
): number | undefined {
	return anchorForTarget(rows, targetId) ?? (rows.some(({ id }) => id === targetId) ? undefined : targetTime);
}

/** In milliseconds. */
const PATIENCE = 3000;

/** Where the list has to end to show a message. Nothing when it shows the message already, or a thread's reply. */
export async function resolveJumpAnchor(
	rid: string,
	{
		id,
		tmid,
		ts = Number.NaN,
		fromServer,
		isBeyondGap
	}: Pick<MessageInfo, 'id' | 'tmid' | 'ts' | 'fromServer' | 'isBeyondGap'>,
	isInWindow: boolean,
	services: AnchorServices
): Promise<number | undefined> {
	if (tmid || !rid || isInWindow) return undefined;
	const time = tsToMs(ts);
	const load = () => anchorAround({ id, rid, time }, services);
	let inChunk: number | undefined;
	if (fromServer) inChunk = await load();
	// What is stored will do where the workspace doesn't answer.
	else if (isBeyondGap) inChunk = await withLimit(load(), PATIENCE).catch(() => undefined);
	// Messages stored before may lie thousands of rows below the newest one, with a gap of their own above them. Without any
	// gap the list ends at the message itself, and grows from there towards the newest one.
	const anchor = inChunk ?? (await services.getLocalAnchorTs(rid, time)) ?? time;
	return Number.isFinite(anchor) ? anchor : undefined;
}

async function anchorAround(
	{ id, rid, time }: { readonly id: string; readonly rid: string; readonly time: number },
	{ loadSurroundingMessages: load }: AnchorServices
): Promise<number | undefined> {
	const rows = await load({ messageId: id, rid });
	return anchorForServerChunk(
		rows.map(row => ({ id: row._id, t: row.t, ts: timeOf(row) })),
		id,
		time
	);
}
