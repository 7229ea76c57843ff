/** The workspace's own clock. The device's may be wrong. */
import { getServerTimeSync } from '@/server/timeSync';

/** How long a measured difference is trusted. */
const VALIDITY = 300_000;

interface Measurement {
	readonly offset: number | null;
	readonly fetchedAt: number;
}

const measurements = new Map<string, Measurement>();

/** By how many milliseconds the workspace's clock is ahead right now; null when it doesn't say. */
export async function measureServerTimeOffset(server: string): Promise<number | null> {
	const time = await getServerTimeSync(server);
	return time && time - Date.now();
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
	const ahead = measurements.get(server)?.offset ?? 0;
	return new Date(Date.now() + Math.max(0, ahead));
}
