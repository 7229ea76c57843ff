import { Q } from '@nozbe/watermelondb';
import { UPLOADS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { deleteMessage } from '@/server/calls/messages';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { observeMessagesOfFile, type SentFile } from '../messages/messageOfFile';

/** The realtime connection may bring the messages a little later than the answer comes. */
const LOOKS_FOR = 5000;

/**
 * A browser makes a request a second time by itself when its connection breaks before the answer. The file may then stand
 * in the room twice, and the answer names the later message. Returns what takes the other away.
 */
export async function watchForCopy(
	file: string | SentFile,
	rid: string,
	workspace: ConnectedWorkspace
): Promise<(messageId?: string) => Promise<void>> {
	const { database } = workspace;
	// Somebody may want to send two that look the same.
	const isAlone = async () => {
		if (typeof file === 'string') return true;
		const alike = [Q.where('rid', rid), Q.where('name', file.name), Q.where('size', file.size ?? 0)];
		return (
			(await database
				.get(UPLOADS_TABLE)
				.query(...alike)
				.fetchCount()) < 2
		);
	};
	const wasAlone = await isAlone();
	return async messageId => {
		if (!messageId || !wasAlone || !(await isAlone())) return;
		const copies = new Set<string>();
		const stopLooking = observeMessagesOfFile(file, rid, database, messages => {
			const place = messages.findIndex(({ id }) => id === messageId);
			for (const { id } of messages.slice(0, Math.max(place, 0))) {
				if (!copies.has(id)) deleteMessage(id, rid, workspace).catch(log);
				copies.add(id);
			}
		});
		workspace.later(LOOKS_FOR, stopLooking);
	};
}
