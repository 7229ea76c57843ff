/** The files on their way to rooms, and those that didn't get there: a row for each in the workspace's database. */
import * as v from 'valibot';
import { changeRow } from '@/database/changeRow';
import { findOrNull } from '@/database/lookups/findOrNull';
import { encryptedContent } from '@/database/models/values';
import type { Upload } from '@/database/models/workspace/Upload';
import { readNote, removeNote, writeNote } from '@/database/notes';
import { UPLOADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { writeChanges } from '@/database/writeChanges';
import type { FileRecord } from '@/encryption/formats/files';
import { digestOf } from '@/lib/digest';
import log from '@/lib/log';
import { type Checked, check } from '@/lib/schema';
import { parseJson } from '@/lib/text';
import { cacheDirectory, deleteFile, forgetFile } from '@/platform/files/files';

export interface FileToSend extends FileRecord {
	readonly store?: string | null;
}

/** The id of the row. The same file may be on its way to several rooms. */
export const getUploadPath = (path: string, rid: string): string => `${path}-${rid}`;

const getUploadByPath = (id: string, database: WorkspaceDatabase): Promise<Upload | null> =>
	findOrNull(database.get(UPLOADS_TABLE), id);

/** A file that the workspace has or may have, and with what it is to stand in the room. */
const uploadedFile = v.object({
	/** Below 6.10.0 the file comes with its message, and nobody hears of its id. */
	fileId: v.optional(v.string()),
	/** Encrypted where the file is. */
	message: v.object({
		t: v.optional(v.string()),
		content: v.optional(encryptedContent),
		msg: v.optional(v.string()),
		description: v.optional(v.string())
	}),
	url: v.optional(v.string()),
	/** What has to follow as a message of its own. */
	text: v.optional(v.string()),
	/** When the room was to get it, or could do so first, in milliseconds. */
	ts: v.number()
});

export type UploadedFile = Checked<typeof uploadedFile>;

/** What the rows have no place for stands beside the database. */
const uploadNote = v.object({
	/** When the last attempt has begun, in milliseconds. */
	begun: v.optional(v.number()),
	/** The text that goes along. */
	msg: v.optional(v.string()),
	/** The file was meant for an encrypted room from the start. */
	isLocked: v.optional(v.boolean()),
	/** From then on only the room has to get it, even after a new start. */
	uploaded: v.optional(uploadedFile),
	/** Why it has failed, if that is known. */
	reason: v.optional(v.string())
});

type UploadNote = Checked<typeof uploadNote>;

export const readUploadNote = (id: string, database: WorkspaceDatabase): UploadNote =>
	check(uploadNote, parseJson(readNote(database, noteOf(id)) ?? '{}'), 'upload') ?? {};

export const noteUpload = (id: string, news: UploadNote, database: WorkspaceDatabase): void =>
	writeNote(database, noteOf(id), JSON.stringify({ ...readUploadNote(id, database), ...news }));

const noteOf = (id: string): string => `upload:${id}`;

/** A new attempt takes over the row of the last one. */
export async function createUploadRecord(
	rid: string,
	file: FileToSend,
	tmid: string | undefined,
	isLocked: boolean,
	database: WorkspaceDatabase
): Promise<void> {
	const id = getUploadPath(file.path, rid);
	const last = readUploadNote(id, database);
	const kept = { isLocked: last.isLocked ?? isLocked, msg: file.msg || last.msg };
	noteUpload(id, { ...kept, begun: Date.now(), reason: undefined }, database);
	await writeChanges(database, async () => {
		const known = await getUploadByPath(id, database);
		return changes => {
			const begin = (row: Upload) => Object.assign(row, { progress: 0, error: false });
			if (known) {
				changes.update(known, begin);
				return;
			}
			changes.create(database.get(UPLOADS_TABLE), id, row => {
				const { path, name, description, size = 0, type, store } = file;
				Object.assign(begin(row), { path, name, description, size, type, store, tmid });
				row.subscription.id = rid;
			});
		};
	});
}

export function persistUploadError(id: string, database: WorkspaceDatabase, reason?: string): Promise<void> {
	noteUpload(id, { reason }, database);
	return changeUpload(id, database, { error: true });
}

/** What is known of earlier attempts. The file itself stays. */
export async function forgetAttempts(path: string, rid: string, database: WorkspaceDatabase): Promise<void> {
	const id = getUploadPath(path, rid);
	await writeChanges(database, async () => {
		const row = await getUploadByPath(id, database);
		return changes => row && changes.delete(row);
	});
	removeNote(database, noteOf(id));
}

/** The file has arrived, or nobody wants to send it any more. */
export async function deleteUpload(path: string, rid: string, database: WorkspaceDatabase): Promise<void> {
	await forgetAttempts(path, rid, database);
	// A file that stays is no reason to send it again.
	await forgetUploadFile(path, rid).catch(log);
}

/** Where what another app has handed over is kept until it has arrived. That app lets this one read it only for a time. */
export const folderForCopy = (path: string, rid: string): string =>
	`${cacheDirectory}uploads/${digestOf(getUploadPath(path, rid)).slice(0, 32)}/`;

export async function forgetCopy(path: string, rid: string): Promise<void> {
	if (!path.startsWith('file:')) await deleteFile(folderForCopy(path, rid));
}

export async function forgetUploadFile(path: string, rid: string): Promise<void> {
	await forgetCopy(path, rid);
	await forgetFile(path);
}

/** What the room shows of an upload is no reason for the upload itself to fail. */
export const changeUpload = (
	id: string,
	database: WorkspaceDatabase,
	fields: Partial<Pick<Upload, 'progress' | 'error'>>
): Promise<void> => changeRow(database.get(UPLOADS_TABLE), id, fields).catch(log);
