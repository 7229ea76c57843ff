/** What the user does to a room from the list. The list changes once the workspace has agreed. */

import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log, { events, logEvent } from '@/lib/log';
import { hideRoom as askToHide, toggleFavorite, toggleReadStatus } from '@/server/calls/rooms';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { isServerAtLeast } from '@/server/isServerAtLeast';
import { stopReading } from '../messages/readMessages';
import { keepDraftWithoutRow } from '../messages/sending/drafts';
import { announceHiding } from './announceRemoval';

/** `favorite` is what the room is now. */
export async function toggleFav(rid: string, favorite: boolean): Promise<void> {
	logEvent(favorite ? events.RL_UNFAVORITE_CHANNEL : events.RL_FAVORITE_CHANNEL);
	await changeIfAgreed(
		rid,
		() => toggleFavorite(rid, !favorite),
		row => row.update(() => copyFields(row, { f: !favorite }))
	);
}

/** `isRead` is what the room is now. */
export async function toggleRead(rid: string, isRead: boolean): Promise<void> {
	logEvent(isRead ? events.RL_UNREAD_CHANNEL : events.RL_READ_CHANNEL);
	const includesThreads = isServerAtLeast('5.4.0');
	await changeIfAgreed(
		rid,
		async () => {
			const workspace = connectedWorkspace();
			if (isRead) await stopReading(rid, workspace);
			return toggleReadStatus(isRead, rid, includesThreads, workspace);
		},
		row => row.update(() => copyFields(row, { alert: isRead, unread: 0, ...(includesThreads && { tunread: [] }) }))
	);
}

export async function hideRoom(rid: string, type: string): Promise<void> {
	logEvent(events.RL_HIDE_CHANNEL);
	await changeIfAgreed(
		rid,
		async () => {
			const workspace = connectedWorkspace();
			// Being read would bring it back.
			await stopReading(rid, workspace);
			return askToHide(rid, type, workspace);
		},
		(row, database) => {
			announceHiding(rid);
			keepDraftWithoutRow(row, database);
			return row.destroyPermanently();
		}
	);
}

/** Never rejects. The user may be in another workspace by the time the answer comes. */
async function changeIfAgreed(
	rid: string,
	ask: () => Promise<{ readonly success?: boolean }>,
	change: (row: Subscription, database: WorkspaceDatabase) => Promise<unknown>
): Promise<void> {
	try {
		const database = activeDatabase();
		const { success } = await ask();
		if (success !== true) return;
		await database.write(async () => change(await database.get(SUBSCRIPTIONS_TABLE).find(rid), database));
	} catch (error) {
		log(error);
	}
}
