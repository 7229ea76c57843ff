/**
 * Up to when a room's messages are known here: the workspace's own time of the latest change among those loaded, never
 * this device's clock.
 */
import { findOrNull } from '@/database/lookups/findOrNull';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerMessage } from '@/server/messages';
import { getServerAdjustedDate } from '../session/serverClock';
import { latestChange } from '../workspace/updatedSince';

export type ChangeTime = Pick<ServerMessage, '_updatedAt'>;

/** All that is kept of the messages while the following pages load. */
export const snapshotServerTimestamps = (messages: readonly ServerMessage[]): ChangeTime[] =>
	messages.map(({ _updatedAt }) => ({ _updatedAt }));

/** Never rejects. */
export async function updateLastOpen(
	rid: string,
	changes: readonly ChangeTime[],
	{ server, database }: Pick<ConnectedWorkspace, 'server' | 'database'>
): Promise<void> {
	if (!latestChange(changes)) return;
	// A single message from the future would hide all that is written until then.
	const latest = latestChange(changes, await getServerAdjustedDate(server));
	try {
		await database.write(async () => {
			const room = await findOrNull(database.get(SUBSCRIPTIONS_TABLE), rid);
			await room?.update(() => {
				room.lastOpen = latest;
			});
		});
	} catch (error) {
		log(error);
	}
}
