import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { Encryption } from '@/encryption/Encryption';
import type { ServerMessage } from '@/server/calls/messages';
import { noteDeleted } from './deletedMessages';
import { findGaps } from './history/gaps';
import { buildMessage, type NormalizedMessage } from './normalizeMessage';
import { prepareMessages } from './prepareMessages';

interface MessageChanges {
	readonly rid: string;
	readonly update?: readonly ServerMessage[];
	readonly remove?: readonly { readonly _id: string }[];
	/** The changes come from the realtime connection. */
	readonly isLive?: boolean;
}

/** Stores what the workspace says about a room's messages, in one write. Resolves with the number of rows changed. */
export async function updateMessages(
	{ rid, update = [], remove = [], isLive }: MessageChanges,
	database: WorkspaceDatabase
): Promise<number> {
	if (!update.length && !remove.length) return 0;
	noteDeleted(
		database,
		remove.map(({ _id }) => _id)
	);
	const messages = await receiveMessages(update);
	return writeChanges(database, async () => {
		const { isMissing } = await findGaps(database, rid);
		const prepare = await prepareMessages(database, { rid, update: messages, remove, isLive, isMissing });
		return changes => {
			prepare(changes);
			return changes.size;
		};
	});
}

/** The messages as the database holds them. Decrypting may have to write something itself: never do it inside a write. */
export const receiveMessages = (messages: readonly ServerMessage[]): Promise<NormalizedMessage[]> =>
	Encryption.decryptMessages(messages.map(buildMessage));
