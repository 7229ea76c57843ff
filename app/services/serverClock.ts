/** The workspace's own clock. The device's may be wrong. */
import { getServerTimeSync } from './localAuthentication';

/** How long a measured difference is trusted. */
const VALIDITY = 300_000;

const offsets = new Map<string, { readonly offset: number; readonly fetchedAt: number }>();

/** By how many milliseconds the workspace's clock is ahead; 0 when it doesn't say. */
export async function getServerTimeOffsetMs(server: string): Promise<number> {
	const known = offsets.get(server);
	if (known && Date.now() - known.fetchedAt < VALIDITY) return known.offset;
	const time = await getServerTimeSync(server);
	const now = Date.now();
	const offset = time ? time - now : 0;
	offsets.set(server, { offset, fetchedAt: now });
	return offset;
}

export async function getServerAdjustedDate(server: string): Promise<Date> {
	const offset = await getServerTimeOffsetMs(server);
	return new Date(Date.now() + offset);
}
