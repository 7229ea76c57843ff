/**
 * Files from the press on "Send" until they stand in their rooms. Those of one room come to stand there in the order in
 * which they were sent, and keep their places while the network is away. What the end of the app or of the session has cut
 * short goes on after the next login.
 */
import { Q } from '@nozbe/watermelondb';
import { findOrNull } from '@/database/lookups/findOrNull';
import { UPLOADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { toldRooms } from '@/encryption/encryptedRooms';
import { confirmOpenWriting, confirmRelease } from '@/encryption/openWriting';
import { failureText } from '@/helpers/alerts';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import log from '@/lib/log';
import { onAbort } from '@/lib/waits/onAbort';
import { keepFile } from '@/platform/files/files';
import { readStart } from '@/platform/files/parts';
import { alert } from '@/platform/window/alert';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { toCallFailure } from '@/store/callFailure';
import { inTurn, textsUnderway } from '../messages/sending/delivery';
import { sendMessage } from '../messages/sending/sendMessage';
import { announceFailure } from '../messages/spokenMessages';
import { sessionOfNow } from '../session/goingOn';
import { deliverFile, LARGE } from './deliverFile';
import { takeBack } from './takeBack';
import { despiteLosses } from './transfers';
import {
	changeUpload,
	createUploadRecord,
	deleteUpload,
	type FileToSend,
	forgetAttempts,
	forgetCopy,
	forgetUploadFile,
	getUploadPath,
	persistUploadError,
	readUploadNote
} from './uploadRows';

interface Underway {
	/** Of its row. */
	readonly id: string;
	readonly rid: string;
	readonly database: WorkspaceDatabase;
	readonly task: AbortController;
	/** Resolves once the file has arrived, has failed or was called off. */
	readonly end: Promise<void>;
}

/** What is on its way in all workspaces, in its order. It outlasts a session. */
const underway = new Set<Underway>();

export const isUploading = (): boolean => underway.size > 0;

const findUnderway = (id: string, database: WorkspaceDatabase): Underway | undefined =>
	[...underway].find(upload => upload.id === id && upload.database === database);

function begin(id: string, rid: string, database: WorkspaceDatabase): Underway {
	const task = new AbortController();
	const end = new Promise<void>(resolve => onAbort(task.signal, resolve));
	const upload = { id, rid, database, task, end };
	underway.add(upload);
	return upload;
}

/** Those behind it go on. */
function finish(upload: Underway): void {
	underway.delete(upload);
	upload.task.abort();
}

/**
 * A file is stored for a later attempt, which may come after a new start. To store a large one would slow down its upload,
 * so it is done only when the upload takes longer than these milliseconds.
 */
const KEEP_LARGE_AFTER = 1000;

/** Nothing has been sent, and the room doesn't list the file either: it is still the caller's. */
export class UploadNotStarted extends Error {}

/**
 * Sends a file into a room, or into one of its threads. The room lists the upload until it is done; there a failed one can
 * be tried again. Resolves when the file has arrived, when the user has called it off, and when it has to wait until they
 * are back in the workspace.
 * @param isAgain For one that the room lists already.
 */
export async function sendFileMessage(
	rid: string,
	file: FileToSend,
	tmid: string | undefined,
	workspace: ConnectedWorkspace,
	isAgain = false
): Promise<void> {
	const { database } = workspace;
	const id = getUploadPath(file.path, rid);
	const known = findUnderway(id, database);
	if (known && isAgain) return known.end;
	if (known) {
		alert(i18n.t('FileUpload_Error'), i18n.t('Upload_in_progress'));
		throw new UploadNotStarted('Upload in progress');
	}
	const earlier = [...underway].filter(upload => upload.rid === rid && upload.database === database);
	const before = Promise.allSettled([textsUnderway(workspace, rid), ...earlier.map(({ end }) => end)]);
	// Before there is a row: a login in between would take up one that isn't on its way.
	const upload = begin(id, rid, database);
	const { signal } = upload.task;
	try {
		// Their rows are the order in which a later login takes them up.
		await inTurn(`uploads ${workspace.server}`, async () => {
			// It may have changed since the last time, and so may what was written to it and where it is to stand.
			if (!isAgain) {
				await forgetCopy(file.path, rid);
				await forgetAttempts(file.path, rid, database);
			}
			const isLocked = await toldRooms(workspace).isKnownAsEncrypted(rid);
			await createUploadRecord(rid, file, tmid, isLocked, database);
		});
	} catch (error) {
		finish(upload);
		throw new UploadNotStarted('The upload could not be stored', { cause: error });
	}
	const keeping = setTimeout(
		() => void keepFile(file.path).catch(log),
		(file.size ?? 0) > LARGE ? KEEP_LARGE_AFTER : 0
	);
	const onProgress = progressWriter(progress => changeUpload(id, database, { progress }));
	try {
		const text = await despiteLosses(workspace, signal, async to => {
			const { isLocked, msg } = readUploadNote(id, database);
			const isMeant = isLocked ? confirmRelease(id, rid, to) : confirmOpenWriting(rid, to);
			if (!(await isMeant)) throw new Error('The user keeps the file');
			return deliverFile({ to, id, rid, tmid, signal, onProgress, before }, { ...file, msg });
		});
		if (signal.aborted) return;
		await deleteUpload(file.path, rid, database);
		if (text) void sendMessage(rid, text, tmid, workspace.user, undefined, sessionOfNow(workspace));
	} catch (error) {
		if (signal.aborted) return;
		void keepFile(file.path).catch(log);
		// Much can be asked only in the workspace in use. The next login there takes it up.
		if (!toCallFailure(error).status && !sessionOfNow(workspace).isCurrent()) return;
		await persistUploadError(id, database, await reasonOf(error, file.path));
		const words = joinTexts('words', i18n.t('Error_uploading'), file.name);
		const hasFailed = async () => !!(await findOrNull(database.get(UPLOADS_TABLE), id))?.error;
		announceFailure({ rid, tmid, words, hasFailed }, sessionOfNow(workspace));
		throw error;
	} finally {
		clearTimeout(keeping);
		finish(upload);
	}
}

/** What was cut short so long ago may not be meant any more, and is left to the user. */
const STILL_MEANT = 24 * 60 * 60 * 1000;

/** After a login: goes on with what the end of the app or of the session has cut short. */
export async function takeUpUploads(workspace: ConnectedWorkspace): Promise<void> {
	const { database } = workspace;
	const rows = await database.get(UPLOADS_TABLE).query(Q.where('error', false)).fetch();
	for (const { rid, path, tmid, ...file } of rows.map(row => row.asPlain())) {
		if (!path || findUnderway(file.id, database)) continue;
		const { begun = 0 } = readUploadNote(file.id, database);
		if (Date.now() - begun > STILL_MEANT) void persistUploadError(file.id, database);
		else sendFileMessage(rid, { ...file, path }, tmid ?? undefined, workspace, true).catch(log);
	}
}

/** Also takes a failed upload from the room's list. */
export async function cancelUpload(
	{ path }: { readonly path?: string | null },
	rid: string,
	workspace: ConnectedWorkspace
): Promise<void> {
	const { database } = workspace;
	const id = getUploadPath(path ?? '', rid);
	const upload = findUnderway(id, database);
	if (upload) finish(upload);
	const { uploaded } = readUploadNote(id, database);
	if (uploaded) takeBack(uploaded, rid, workspace).catch(log);
	await deleteUpload(path ?? '', rid, database);
}

/** Nothing more is sent to the workspace. Its rooms still list it all. */
export function stopUploads(database: WorkspaceDatabase): void {
	for (const upload of underway) if (upload.database === database) finish(upload);
}

/** For a workspace that leaves the device: what waited for another attempt goes, too. */
export async function abandonUploads(database: WorkspaceDatabase): Promise<void> {
	stopUploads(database);
	for (const { path, subscription } of await database.get(UPLOADS_TABLE).query().fetch())
		if (path) await forgetUploadFile(path, subscription.id ?? '').catch(log);
}

async function reasonOf(error: unknown, path: string): Promise<string | undefined> {
	// What the app says to itself is no reason to show.
	if (toCallFailure(error).data) return failureText(error);
	// What another app has handed over can't be looked at so simply.
	const isThere = !path.startsWith('file:') || (await readStart(path, 1).catch(() => null));
	return isThere ? undefined : i18n.t('File_is_gone');
}

/**
 * One write for each per cent, and never a second one before the first has ended. It may go back: a browser begins anew by
 * itself when a connection breaks early.
 */
function progressWriter(write: (percent: number) => Promise<void>) {
	let written = 0;
	let isWriting = false;
	return (sent: number, total: number) => {
		const percent = total ? Math.floor((sent / total) * 100) : 0;
		if (isWriting || percent === written) return;
		written = percent;
		isWriting = true;
		void write(percent).finally(() => {
			isWriting = false;
		});
	};
}
