import { toTime } from '@/lib/time';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { knownServerTime } from '../session/serverClock';

export interface Dated {
	readonly _updatedAt?: Date | string | number | null;
}

/**
 * When the latest of the records has changed; null when none of them says. It is the workspace's own time, so a wrong
 * clock on this device loses nothing. One of the workspace's machines may be ahead of the others, so `present` limits it.
 */
export function latestChange(records: readonly Dated[], present?: Date | null): Date | null {
	const latest = records.reduce((time, { _updatedAt }) => Math.max(time, toTime(_updatedAt)), 0);
	return latest ? new Date(Math.min(latest, present?.getTime() ?? latest)) : null;
}

/** That time as the server takes it to send only later changes. A login waits for the answer, so it doesn't ask for the time. */
export function getUpdatedSince(rows: readonly Dated[], { server }: Pick<ConnectedWorkspace, 'server'>): string | null {
	const present = knownServerTime(server);
	return latestChange(rows, present === null ? null : new Date(present))?.toISOString() ?? null;
}
