/**
 * Up to when a room's messages are known here: the workspace's own time of the latest change among those loaded. This
 * device's clock only limits it, where the workspace doesn't tell its time.
 */
import { changeRow } from '@/database/changeRow';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import type { ServerMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { getServerAdjustedDate, knownServerTime } from '../../session/serverClock';
import { latestChange } from '../../workspace/updatedSince';

export type ChangeTime = Pick<ServerMessage, '_updatedAt'>;

/** All that is kept of the messages while the following pages load. */
export const snapshotServerTimestamps = (messages: readonly ServerMessage[]): ChangeTime[] =>
	messages.map(({ _updatedAt }) => ({ _updatedAt }));

const presentOf = async (server: string): Promise<Date> => (await getServerAdjustedDate(server)) ?? new Date();

/** By how much clocks may differ. */
const CLOCK_TOLERANCE = 60_000;

/**
 * Whether a room can be brought up to date from there on. A time to come, from when the workspace's clock was ahead, would
 * hide all that is written until then.
 */
export async function isUsable(lastOpen: Date | null | undefined, server: string): Promise<boolean> {
	if (!lastOpen) return false;
	const latest = lastOpen.getTime() - CLOCK_TOLERANCE;
	// Only a doubtful one has the room wait for the workspace's time.
	return latest <= (knownServerTime(server) ?? Date.now()) || latest <= (await presentOf(server)).getTime();
}

/** Never rejects. */
export async function updateLastOpen(
	rid: string,
	changes: readonly ChangeTime[],
	{ server, database }: Pick<ConnectedWorkspace, 'server' | 'database'>
): Promise<void> {
	if (!latestChange(changes)) return;
	// A single message from the future would hide all that is written until then.
	const latest = latestChange(changes, await presentOf(server));
	await changeRow(database.get(SUBSCRIPTIONS_TABLE), rid, { lastOpen: latest }).catch(log);
}
