/** The workspace's own clock. The device's may be wrong. */
import { getServerTimeSync } from '@/server/timeSync';

/** How long a measured difference is trusted. */
const VALIDITY = 300_000;

interface Measurement {
	readonly offset: number | null;
	readonly fetchedAt: number;
}

const measurements = new Map<string, Measurement>();

/** The last answers, however old. */
const lastOffsets = new Map<string, number>();

/** By how many milliseconds the workspace's clock is ahead right now; null when it doesn't say. */
export async function measureServerTimeOffset(server: string): Promise<number | null> {
	const time = await getServerTimeSync(server);
	if (time === null) return null;
	const offset = time - Date.now();
	lastOffsets.set(server, offset);
	return offset;
}

/** The workspace's time without asking it anew; null when it hasn't told it since the start. */
export function knownServerTime(server: string): number | null {
	const offset = lastOffsets.get(server);
	return offset === undefined ? null : Date.now() + offset;
}

/** The same, measured a few minutes ago at most. */
async function getServerTimeOffsetMs(server: string): Promise<number | null> {
	const known = measurements.get(server);
	if (known && Math.abs(Date.now() - known.fetchedAt) < VALIDITY) return known.offset;
	const offset = await measureServerTimeOffset(server);
	measurements.set(server, { offset, fetchedAt: Date.now() });
	return offset;
}

/** Null when the workspace doesn't say: this device's time would lose changes if its clock were ahead. */
export async function getServerAdjustedDate(server: string): Promise<Date | null> {
	const offset = await getServerTimeOffsetMs(server);
	return offset === null ? null : new Date(Date.now() + offset);
}

/**
 * For what is written here: on a device whose clock is behind, it would stand above older messages until the workspace
 * has given it its own time.
 */
export function timeOfWriting(server: string): Date {
	return new Date(Math.max(Date.now(), knownServerTime(server) ?? 0));
}
