/** Unsent texts: one for each room on its subscription, one for each thread on the thread's row. */
import { getThreadById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { dropNoteWhenStored, readNote, writeNote } from '@/database/notes';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';

export async function loadDraftMessage(
	rid: string | undefined,
	tmid: string | undefined,
	database: WorkspaceDatabase
): Promise<string> {
	try {
		const noted = readNote(database, noteOf(rid, tmid));
		return noted ?? (await findHolder(database, rid, tmid))?.draftMessage ?? '';
	} catch (error) {
		log(error);
		return '';
	}
}

/** The text is safe as soon as this has returned, even if the page closes. */
export async function saveDraftMessage(
	rid: string | undefined,
	tmid: string | undefined,
	draft: string,
	database: WorkspaceDatabase
): Promise<void> {
	const note = noteOf(rid, tmid);
	writeNote(database, note, draft);
	try {
		// Within the write, so that the comparison sees what an earlier one has stored.
		const isHeld = await database.write(async () => {
			const holder = await findHolder(database, rid, tmid);
			if (holder && (holder.draftMessage ?? '') !== draft) {
				await holder.update(row => {
					row.draftMessage = draft;
				});
			}
			return !!holder;
		});
		// A thread has no row before its first reply. Until then the note holds the draft.
		const isStillHeld = async () => !draft || !!(await findHolder(database, rid, tmid));
		if (isHeld || !draft) await dropNoteWhenStored(database, note, isStillHeld);
	} catch (error) {
		log(error);
	}
}

/** For a room whose row is about to go: who is let in again finds what they were writing. */
export function keepDraftWithoutRow({ rid, draftMessage }: Subscription, database: WorkspaceDatabase): void {
	const note = noteOf(rid);
	if (draftMessage && readNote(database, note) === null) writeNote(database, note, draftMessage);
}

const noteOf = (rid = '', tmid = ''): string => `draft:${tmid || rid}`;

function findHolder(database: WorkspaceDatabase, rid?: string, tmid?: string) {
	if (tmid) return getThreadById(tmid, database);
	return rid ? getSubscriptionByRoomId(rid, database) : null;
}
