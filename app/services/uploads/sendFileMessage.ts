import type { Upload } from '@/database/models/workspace/Upload';
import { UPLOADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { Encryption } from '@/encryption/Encryption';
import type { OutgoingFile } from '@/encryption/formats/files';
import { confirmOpenWriting } from '@/encryption/openWriting';
import { failureText } from '@/helpers/alerts';
import i18n from '@/i18n';
import { fewAtATime } from '@/lib/fewAtATime';
import log from '@/lib/log';
import { random } from '@/lib/random';
import { cacheDirectory, copyFile, deleteFile, forgetFile, keepFile } from '@/platform/files/files';
import { alert } from '@/platform/window/alert';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { isServerBelow } from '@/server/isServerAtLeast';
import { confirmMedia, type FileToPost, postFileMessage, postMedia } from '@/server/uploads';
import { toCallFailure } from '@/store/callFailure';
import { sendMessage } from '../messages/sendMessage';
import {
	createUploadRecord,
	deleteUpload,
	type FileToSend,
	getUploadPath,
	persistUploadError,
	persistUploadProgress,
	readUploadText
} from './uploadRows';

/** From then on a file is uploaded first, and shown in the room when that is confirmed. */
const TWO_STEPS_VERSION = '6.10.0';

/**
 * A file is stored for a later attempt, which may come after a new start. To store a large one, of more bytes than that,
 * would slow down its upload, so it is done only when the upload takes longer than these milliseconds.
 */
const LARGE = 10_000_000;
const KEEP_LARGE_AFTER = 1000;

/** A browser has six connections to a server. Files that take theirs for minutes must leave some to the messages. */
const inTurn = fewAtATime(2, 'oldest');

/** The running uploads of all workspaces, and those that wait for their turn. */
const uploadQueue = new Map<string, AbortController>();

/** Nothing has been sent, and the room doesn't list the file either: it is still the caller's. */
export class UploadNotStarted extends Error {}

/**
 * Sends a file into a room, or into one of its threads. The room lists the upload until it is done; there a failed one can
 * be tried again. Resolves when the file has arrived or the user has called it off. An upload goes on when the user
 * selects another workspace.
 * @param isForceTryAgain Replaces an attempt that is still running.
 */
export async function sendFileMessage(
	rid: string,
	file: FileToSend,
	tmid: string | undefined,
	workspace: ConnectedWorkspace,
	isForceTryAgain = false
): Promise<void> {
	const { server, user, database } = workspace;
	const id = getUploadPath(file.path, rid);
	const key = keyOf(server, id);
	if (uploadQueue.has(key) && !isForceTryAgain) {
		alert(i18n.t('FileUpload_Error'), i18n.t('Upload_in_progress'));
		throw new UploadNotStarted('Upload in progress');
	}
	const send = isServerBelow(TWO_STEPS_VERSION) ? sendAtOnce : sendInTwoSteps;
	const task = new AbortController();
	const { signal } = task;
	uploadQueue.get(key)?.abort();
	// Before there is a row: one without a task shows as failed.
	uploadQueue.set(key, task);
	const leaveQueue = () => uploadQueue.get(key) === task && uploadQueue.delete(key);

	try {
		await createUploadRecord(database, { rid, file, tmid });
	} catch (error) {
		leaveQueue();
		throw new UploadNotStarted('The upload could not be stored', { cause: error });
	}
	const keeping = setTimeout(
		() => void keepFile(file.path).catch(log),
		(file.size ?? 0) > LARGE ? KEEP_LARGE_AFTER : 0
	);
	try {
		const msg = file.msg || readUploadText(id, database);
		const onProgress = progressWriter(percent => persistUploadProgress(id, percent, database));
		if (!(await confirmOpenWriting(rid, workspace))) throw new Error('The user keeps the file');
		// At once, since whoever goes on to another workspace takes their keys with them.
		let ready = await prepare(rid, { ...file, msg }, workspace);
		try {
			await inTurn(async () => {
				signal.throwIfAborted();
				// While the files before this one were on their way the room may have become encrypted.
				if (!ready.outgoing.getContent && !(await Encryption.isOpen(rid, workspace))) {
					await ready.remove();
					ready = await prepare(rid, { ...file, msg }, workspace);
				}
				const { outgoing, uri } = ready;
				await send({ to: workspace, rid, tmid, outgoing, uri, signal, onProgress });
			});
		} finally {
			await ready.remove();
		}
		if (signal.aborted) return;
		await deleteUpload(file.path, rid, database);
		const { text } = ready.outgoing;
		if (text) void sendMessage(rid, text, tmid, user, undefined, workspace);
	} catch (error) {
		if (signal.aborted) return;
		// What the app says to itself is no reason to show.
		const reason = toCallFailure(error).data ? failureText(error) : undefined;
		await persistUploadError(id, database, reason);
		void keepFile(file.path).catch(log);
		throw error;
	} finally {
		clearTimeout(keeping);
		leaveQueue();
	}
}

/** Whether the file is on its way. What the database lists beside that was cut short, as by the end of the app. */
export const isUploadActive = (path: string, rid: string, { server }: Pick<ConnectedWorkspace, 'server'>): boolean =>
	uploadQueue.has(keyOf(server, getUploadPath(path, rid)));

/** Also takes a failed upload from the room's list. */
export async function cancelUpload(
	{ path }: Pick<Upload, 'path'>,
	rid: string,
	{ server, database }: Pick<ConnectedWorkspace, 'server' | 'database'>
): Promise<void> {
	const key = keyOf(server, getUploadPath(path ?? '', rid));
	uploadQueue.get(key)?.abort();
	uploadQueue.delete(key);
	await deleteUpload(path ?? '', rid, database);
}

/** For a workspace that leaves the device: nothing more is sent there, and what waited for another attempt goes. */
export async function abandonUploads(server: string, database: WorkspaceDatabase): Promise<void> {
	for (const [key, task] of uploadQueue) if (key.startsWith(keyOf(server, ''))) task.abort();
	for (const { path } of await database.get(UPLOADS_TABLE).query().fetch()) if (path) await forgetFile(path).catch(log);
}

const keyOf = (server: string, id: string): string => `${server} ${id}`;

interface PreparedFile extends OutgoingFile<FileToSend> {
	/** What has to follow as a message of its own. */
	readonly text?: string;
}

async function prepare(rid: string, file: FileToSend, workspace: ConnectedWorkspace) {
	const outgoing = await encrypt(rid, file, workspace);
	return { outgoing, ...(await copyFileToCacheDirectoryIfNeeded(outgoing)) };
}

/** Where files of encrypted rooms go as they are, what people write to them still stays secret. */
async function encrypt(rid: string, file: FileToSend, workspace: ConnectedWorkspace): Promise<PreparedFile> {
	const outgoing = await Encryption.encryptFile(rid, file, workspace);
	const text = [file.msg, file.description].filter(Boolean).join('\n');
	if (outgoing.getContent || !text || (await Encryption.isOpen(rid, workspace))) return outgoing;
	return { file: { ...file, msg: undefined, description: undefined }, text };
}

interface Sending extends Pick<FileToPost, 'uri' | 'onProgress'> {
	readonly to: ConnectedWorkspace;
	readonly rid: string;
	readonly tmid?: string;
	readonly outgoing: OutgoingFile<FileToSend>;
	readonly signal: AbortSignal;
}

async function sendAtOnce({ to, rid, tmid, outgoing, ...transfer }: Sending): Promise<void> {
	const { file } = outgoing;
	const { description, msg } = file;
	await postFileMessage(to, rid, { ...transfer, ...partOf(file), fields: { description, msg, tmid } });
}

async function sendInTwoSteps({ to, rid, tmid, outgoing, ...transfer }: Sending): Promise<void> {
	const { file, fileContent, getContent } = outgoing;
	const fields = { content: fileContent && JSON.stringify(fileContent) };
	const { _id, url } = await postMedia(to, rid, { ...transfer, ...partOf(file), fields });
	const hasWords = !getContent && (file.msg || file.description);
	// The upload may have taken minutes. The next attempt encrypts the file.
	if (hasWords && !(await Encryption.isOpen(rid, to))) throw new Error('The room has been encrypted meanwhile');
	const message = getContent
		? { t: 'e2e', content: await getContent(_id, url) }
		: { msg: file.msg || undefined, description: file.description || undefined };
	await confirmMedia(to, { ...message, rid, fileId: _id, tmid, signal: transfer.signal });
}

const partOf = ({ name, type }: FileToSend) => ({
	name: name || 'fileMessage',
	type: type || 'application/octet-stream'
});

/**
 * What another app has handed over can be read only once it is copied. The name comes from outside, and on devices it is
 * the one that the workspace is told, so each copy has a folder of its own.
 */
async function copyFileToCacheDirectoryIfNeeded({ file: { path: uri, name }, getContent }: PreparedFile) {
	// An encrypted file is a copy already, alone in its folder.
	if (getContent) return { uri, remove: () => deleteFile(uri.replace(/[^/]*$/, '')).catch(log) };
	if (uri.startsWith('file://')) return { uri, remove: async () => {} };
	const folder = `${cacheDirectory}uploads/${random(17)}`;
	const [label = ''] = /[^/\\]*$/.exec(name ?? '') ?? [];
	const copy = `${folder}/${encodeURIComponent(/^\.*$/.test(label) ? 'file' : label)}`;
	await copyFile(uri, copy);
	return { uri: copy, remove: () => deleteFile(folder).catch(log) };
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
