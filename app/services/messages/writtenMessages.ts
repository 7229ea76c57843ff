/**
 * Messages that the user has sent and the database may not have on the disk yet. They are noted in the very moment in which
 * the composer's field empties, so that even a page that closes right after loses none.
 */
import * as v from 'valibot';
import { dropNoteWhenStored, findNotes, readNote, writeNote } from '@/database/notes';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { type Checked, check } from '@/lib/schema';
import { parseJson } from '@/lib/text';

const writtenMessage = v.object({
	_id: v.string(),
	rid: v.string(),
	msg: v.string(),
	/** The thread that it replies to, and whether it also shows in the room. */
	tmid: v.optional(v.string()),
	tshow: v.optional(v.boolean()),
	/** In milliseconds. */
	ts: v.number(),
	/** The user has been told, so it isn't sent again by itself. */
	hasFailed: v.optional(v.boolean()),
	/** The author. */
	u: v.object({ _id: v.string(), username: v.optional(v.string()), name: v.optional(v.string()) })
});

export type WrittenMessage = Checked<typeof writtenMessage>;

const START = 'message:';

export const noteMessage = (database: WorkspaceDatabase, message: WrittenMessage): void =>
	writeNote(database, START + message._id, JSON.stringify(message));

/** To be called when the database holds what has become of the message. */
export const forgetMessage = (database: WorkspaceDatabase, id: string): Promise<void> =>
	dropNoteWhenStored(database, START + id);

/** In the order in which they were written. */
export const notedMessages = (database: WorkspaceDatabase): WrittenMessage[] =>
	findNotes(database, START)
		.flatMap(name => check(writtenMessage, parseJson(readNote(database, name) ?? ''), 'noted message') ?? [])
		.sort((one, other) => one.ts - other.ts);
