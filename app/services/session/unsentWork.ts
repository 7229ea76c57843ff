/**
 * What the user has written and the workspace hasn't got outlasts all else that is stored of them, unless they have asked
 * for it to go: it waits, encrypted, until the same person signs in there again. Nobody else finds any of it.
 */
import type { Model } from '@nozbe/watermelondb';
import { setRawSanitized } from '@nozbe/watermelondb/RawRecord';
import * as v from 'valibot';
import { findOrNull } from '@/database/lookups/findOrNull';
import { getDatabase } from '@/database/manager';
import { readNote, readNotes, writeNote } from '@/database/notes';
import { MESSAGES_TABLE, THREAD_MESSAGES_TABLE, UPLOADS_TABLE } from '@/database/tables';
import UserPreferences from '@/database/userPreferences';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log from '@/lib/log';
import { screenInFront } from '@/lib/navigation/navigationService';
import type { Checked } from '@/lib/schema';
import { E2E_RANDOM_PASSWORD_KEY, UNSENT_WORK_KEY } from '@/lib/storageKeys';
import { beginningOf } from '@/lib/text';
import { keepFile } from '@/platform/files/files';
import { giveBackBegun, keepBegunFor, namesOfBegun } from '../messages/sending/begun';
import { allDrafts, readQuoteDraft } from '../messages/sending/drafts';
import { changedMessages } from '../messages/sending/outbox';
import { describeUnsent, unsentRows } from '../messages/sending/unsent';
import { stopUploads } from '../uploads/sendFileMessage';
import { forgetUploadFile } from '../uploads/uploadRows';
import { findOtherAddress, getStoredLogin, ownerOf } from './storedSession';

const TABLES = [MESSAGES_TABLE, THREAD_MESSAGES_TABLE, UPLOADS_TABLE] as const;

/** As the database holds it. */
const rawRow = v.looseObject({ id: v.string(), path: v.nullish(v.string()), rid: v.nullish(v.string()) });

const unsentWork = v.object({
	userId: v.string(),
	/** The notes beside the database, by their names. */
	notes: v.record(v.string(), v.string()),
	/** By table. */
	rows: v.record(v.string(), v.array(rawRow)),
	/** That of their encryption, made by this device. As long as they haven't saved it, nobody else knows it. */
	password: v.nullish(v.string())
});

const keyOf = (server: string): string => `${UNSENT_WORK_KEY}-${server}`;
const passwordKeyOf = (server: string): string => `${server}-${E2E_RANDOM_PASSWORD_KEY}`;

/** For a session that the workspace ends: what waits in the rooms outlasts it, too, but not the app. */
export async function keepForNextLogin(server: string): Promise<void> {
	const { id } = getStoredLogin(server);
	await keepUnsentWork(server);
	if (id) keepBegunFor(id, server);
}

/** Call it before the workspace's database is emptied. Never fails. */
export async function keepUnsentWork(server: string): Promise<void> {
	try {
		const userId = await whoLoses(server);
		if (!userId) return;
		const database = getDatabase(server);
		stopUploads(database);
		// A composer that has just closed is still storing its draft.
		await database.write(async () => {});
		const notes = { ...(await allDrafts(database)), ...readNotes(database) };
		const { inRooms, inThreads, uploads } = await unsentRows(database);
		const rawOf = (rows: readonly Model[]) => rows.map(({ _raw }) => _raw);
		const rows = {
			[MESSAGES_TABLE]: rawOf(inRooms),
			[THREAD_MESSAGES_TABLE]: rawOf(inThreads),
			[UPLOADS_TABLE]: rawOf(uploads)
		};
		const password = UserPreferences.getString(passwordKeyOf(server));
		UserPreferences.setMap(keyOf(server), { userId, notes, rows, password });
		for (const { path } of uploads) if (path) keepFile(path).catch(log);
		// With their rows the files would go, too.
		await writeChanges(database, async () => changes => {
			for (const upload of uploads) changes.delete(upload);
		});
	} catch (error) {
		log(error);
	}
}

/**
 * Who is signed in there, if what they have written would go with this session. At another address of the workspace the same
 * person still has all of it, and what another one writes there lies in the same database.
 */
async function whoLoses(server: string): Promise<string | null> {
	const { id } = getStoredLogin(server);
	const owner = await ownerOf(getDatabase(server));
	return (owner && owner !== id) || findOtherAddress(id, server) ? null : id;
}

/** For whoever has just signed in. */
export async function giveBackUnsentWork(server: string, userId: string): Promise<void> {
	giveBackBegun(userId, server);
	const kept = keptWork(server);
	if (kept?.userId !== userId) return forgetUnsentWork(server);
	if (kept.password) UserPreferences.setString(passwordKeyOf(server), kept.password);
	await restore(kept, getDatabase(server));
	UserPreferences.removeItem(keyOf(server));
}

export async function forgetUnsentWork(server: string): Promise<void> {
	for (const { path, rid } of keptWork(server)?.rows[UPLOADS_TABLE] ?? [])
		if (path) await forgetUploadFile(path, rid ?? '').catch(log);
	UserPreferences.removeItem(keyOf(server));
}

const keptWork = (server: string) => UserPreferences.getMap(keyOf(server), unsentWork);

async function restore({ notes, rows }: Checked<typeof unsentWork>, database: WorkspaceDatabase): Promise<void> {
	for (const [name, text] of Object.entries(notes))
		if (readNote(database, name) === null) writeNote(database, name, text);
	for (const name of TABLES) {
		const table = database.collections.get<Model>(name);
		await writeChanges(database, async () => {
			const known = await Promise.all(
				(rows[name] ?? []).map(async raw => ({ raw, row: await findOrNull(table, raw.id) }))
			);
			return changes => {
				for (const { raw, row } of known) {
					// A file may have been refused only because the session was over.
					if (!row) changes.create(table, raw.id, created => fill(created, { ...raw, error: false }));
				}
			};
		});
	}
}

function fill({ _raw, collection }: Model, values: Readonly<Record<string, unknown>>): void {
	for (const column of collection.schema.columnArray) setRawSanitized(_raw, column.name, values[column.name], column);
}

/** The question before somebody removes all of it: it names what they haven't sent. */
export async function askBeforeLoss(
	server: string,
	{ message, ...question }: Parameters<typeof showConfirmationAlert>[0]
): Promise<void> {
	const screen = screenInFront();
	const unsent = await describeUnsentWork(server).catch(log);
	showConfirmationAlert({ screen, message: [message, unsent].filter(Boolean).join('\n\n'), ...question });
}

const MOST_NAMED = 5;
const LONGEST_NAME = 100;

async function describeUnsentWork(server: string): Promise<string> {
	if (!(await whoLoses(server))) return '';
	const database = getDatabase(server);
	const drafts = Object.values(await allDrafts(database)).map(draft => readQuoteDraft(draft)?.msg ?? draft);
	const edits = changedMessages.all(database).map(({ msg }) => msg ?? '');
	const all = [...(await describeUnsent(database)), ...edits, ...drafts, ...namesOfBegun(server)];
	return warnOfLoss(all.filter(Boolean));
}

/** Empty when there is nothing to lose. */
export function warnOfLoss(all: readonly string[]): string {
	if (!all.length) return '';
	const named = all.slice(0, MOST_NAMED).map(text => beginningOf(text, LONGEST_NAME));
	return [i18n.t('Unsent_will_be_lost'), ...named, ...(all.length > MOST_NAMED ? ['…'] : [])].join('\n');
}
