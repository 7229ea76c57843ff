import type { Subscription } from '@/database/models/workspace/Subscription';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import type { Preparation } from '@/database/writeChanges';
import { SubscriptionType } from '@/store/enums';
import { keepDraftWithoutRow } from '../messages/sending/drafts';
import { givenUp, isUnsent, unsentRows } from '../messages/sending/unsent';

/** By the customers' chats that have ended: the messages there. A thread's draft bears the id of its first one alone. */
const endedChats = new Map<string, ReadonlySet<string>>();

/** Whether the draft of this id belongs to the chat or one of its threads. To be asked once: afterwards it is forgotten. */
export function draftsOfEndedChat(rid: string): (id: string) => boolean {
	const messages = endedChats.get(rid);
	endedChats.delete(rid);
	return id => id === rid || messages?.has(id) === true;
}

/**
 * A room that the user has lost goes with its messages, except what they have written and the workspace hasn't got: who is
 * let in again finds that, unless they have given it up.
 */
export async function prepareLoss(room: Subscription, database: WorkspaceDatabase): Promise<Preparation> {
	const written = await Promise.all([room.messages.fetch(), room.threadMessages.fetch()]);
	const threads = await room.threads.fetch();
	const { uploads } = await unsentRows(database, room.rid);
	if (room.t === SubscriptionType.OMNICHANNEL)
		endedChats.set(room.rid, new Set([...written.flat(), ...threads].map(({ id }) => id)));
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
