/** Unsent texts: one for each room on its subscription, one for each thread on the thread's row. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { getThreadById } from '@/database/lookups/messages';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { dropNoteWhenStored, findNotes, readNote, removeNote, writeNote } from '@/database/notes';
import { SUBSCRIPTIONS_TABLE, THREADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { random } from '@/lib/random';
import { parseJson } from '@/lib/text';

export async function loadDraftMessage(
	rid: string | undefined,
	tmid: string | undefined,
	database: WorkspaceDatabase
): Promise<string> {
	try {
		for (const name of findLeftCommands(database, noteOf(rid, tmid))) {
			await addToDraft(readNote(database, name) ?? '', rid, tmid, database);
			removeNote(database, name);
		}
		return await storedDraft(rid, tmid, database);
	} catch (error) {
		log(error);
		return '';
	}
}

async function storedDraft(rid: string | undefined, tmid: string | undefined, database: WorkspaceDatabase) {
	const noted = readNote(database, noteOf(rid, tmid));
	return noted ?? (await findHolder(database, rid, tmid))?.draftMessage ?? '';
}

/** Behind what the user has begun to write there. */
export async function addToDraft(
	text: string,
	rid: string | undefined,
	tmid: string | undefined,
	database: WorkspaceDatabase
): Promise<void> {
	const draft = await storedDraft(rid, tmid, database);
	const quoting = readQuoteDraft(draft);
	const join = (before: string) => [before, text].filter(Boolean).join('\n');
	void saveDraftMessage(
		rid,
		tmid,
		quoting ? JSON.stringify({ ...quoting, msg: join(quoting.msg) }) : join(draft),
		database
	);
}

/**
 * A command on its way stands in no list. If the app ends before the returned function is called, it is found again behind
 * the draft.
 */
export function noteCommand(
	text: string,
	rid: string | undefined,
	tmid: string | undefined,
	database: WorkspaceDatabase
): () => void {
	const name = `${COMMANDS}${random(17)} ${noteOf(rid, tmid)}`;
	commandsUnderway.add(name);
	writeNote(database, name, text);
	return () => {
		commandsUnderway.delete(name);
		removeNote(database, name);
	};
}

const findLeftCommands = (database: WorkspaceDatabase, place: string): string[] =>
	findNotes(database, COMMANDS).filter(name => name.endsWith(` ${place}`) && !commandsUnderway.has(name));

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

/** For a room or a thread whose row is about to go: the draft stays, for whoever is let in again or has to be told of it. */
export function keepDraftWithoutRow(
	{ id, draftMessage }: { readonly id: string; readonly draftMessage?: string | null },
	database: WorkspaceDatabase
): void {
	const note = noteOf(id);
	if (draftMessage && readNote(database, note) === null) writeNote(database, note, draftMessage);
}

/** The words of drafts whose rows have gone. They are the caller's from now on. */
export const takeDraftsWithoutRow = (isMeant: (id: string) => boolean, database: WorkspaceDatabase): string[] =>
	findNotes(database, START).flatMap(name => {
		if (!isMeant(name.slice(START.length))) return [];
		const draft = readNote(database, name) ?? '';
		removeNote(database, name);
		return (readQuoteDraft(draft)?.msg ?? draft) || [];
	});

/** Those of all rooms and threads, by the names of their notes. */
export async function allDrafts(database: WorkspaceDatabase): Promise<Record<string, string>> {
	const isBegun = Q.where('draft_message', Q.notEq(null));
	const rooms = await database.get(SUBSCRIPTIONS_TABLE).query(isBegun).fetch();
	const threads = await database.get(THREADS_TABLE).query(isBegun).fetch();
	const stored = [
		...rooms.map(({ rid, draftMessage }) => [noteOf(rid), draftMessage ?? '']),
		...threads.map(({ id, draftMessage }) => [noteOf(undefined, id), draftMessage ?? ''])
	];
	const noted = findNotes(database, START).map(name => [name, readNote(database, name) ?? '']);
	return Object.fromEntries([...stored, ...noted].filter(([, text]) => text));
}

/** A draft with quotes is the JSON of both; any other is the text itself, even if it looks like JSON. */
const quoteDraft = v.object({ quotes: v.array(v.string()), msg: v.string() });

export function readQuoteDraft(draft: string): { msg: string; quotes: string[] } | undefined {
	const { success, output } = v.safeParse(quoteDraft, parseJson(draft));
	return success ? output : undefined;
}

const START = 'draft:';
const COMMANDS = 'command:';
/** Other notes are left from earlier runs of the app, or from a session that the workspace has ended. */
const commandsUnderway = new Set<string>();

const noteOf = (rid = '', tmid = ''): string => `${START}${tmid || rid}`;

function findHolder(database: WorkspaceDatabase, rid?: string, tmid?: string) {
	if (tmid) return getThreadById(tmid, database);
	return rid ? getSubscriptionByRoomId(rid, database) : null;
}
