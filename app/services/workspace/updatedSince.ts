import { toTime } from '@/lib/time';

export interface Dated {
	readonly _updatedAt?: Date | string | number | null;
}

/**
 * When the latest of the records has changed; null when none of them says. It is the workspace's own time, so a wrong
 * clock on this device loses nothing.
 */
export function latestChange(records: readonly Dated[]): Date | null {
	const latest = records.reduce((time, { _updatedAt }) => Math.max(time, toTime(_updatedAt)), 0);
	return latest ? new Date(latest) : null;
}

/** That time as the server takes it to send only later changes. */
export const getUpdatedSince = (rows: readonly Dated[]): string | null => latestChange(rows)?.toISOString() ?? null;
