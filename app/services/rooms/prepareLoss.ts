import type { Subscription } from '@/database/models/workspace/Subscription';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { Preparation } from '@/database/writeChanges';
import { keepDraftWithoutRow } from '../messages/sending/drafts';
import { givenUp, isUnsent, unsentRows } from '../messages/sending/unsent';

/**
 * A room that the user has lost goes with its messages, except what they have written and the workspace hasn't got: who is
 * let in again finds that, unless they have given it up.
 */
export async function prepareLoss(room: Subscription, database: WorkspaceDatabase): Promise<Preparation> {
	const written = await Promise.all([room.messages.fetch(), room.threadMessages.fetch()]);
	const threads = await room.threads.fetch();
	const { uploads } = await unsentRows(database, room.rid);
	return changes => {
		keepDraftWithoutRow({ id: room.rid, draftMessage: room.draftMessage }, database);
		changes.delete(room);
		for (const one of threads) {
			keepDraftWithoutRow(one, database);
			changes.delete(one);
		}
		for (const one of written.flat()) if (!isUnsent(one) || givenUp.has(one)) changes.delete(one);
		for (const one of uploads) if (givenUp.has(one)) changes.delete(one);
	};
}
