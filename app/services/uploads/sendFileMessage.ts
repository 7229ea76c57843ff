import { findOrNull } from '@/database/lookups/findOrNull';
import type { Upload } from '@/database/models/workspace/Upload';
import { SUBSCRIPTIONS_TABLE, UPLOADS_TABLE } from '@/database/tables';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import { Encryption } from '@/encryption/Encryption';
import { toldRooms } from '@/encryption/encryptedRooms';
import type { OutgoingFile } from '@/encryption/formats/files';
import { confirmOpenWriting, confirmRelease } from '@/encryption/openWriting';
import { failureText } from '@/helpers/alerts';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { copyFile, deleteFile, forgetFile, getFileInfo, keepFile, moveFile } from '@/platform/files/files';
import { readStart } from '@/platform/files/parts';
import { pathSegment } from '@/platform/files/pathSegment';
import { alert } from '@/platform/window/alert';
import { confirmMedia, type FileToPost, postFileMessage, postMedia } from '@/server/calls/uploads';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { inFileTurn } from '@/server/fileTurns';
import { toCallFailure } from '@/store/callFailure';
import { keepSentFile } from '../media/mediaCache';
import { findMessageOfFile, findMessageOfSent, observeMessagesOfFile, type SentFile } from '../messages/messageOfFile';
import { textsUnderway } from '../messages/sending/delivery';
import { sendMessage } from '../messages/sending/sendMessage';
import { sessionOfNow } from '../session/goingOn';
import { knownServerTime } from '../session/serverClock';
import { watchForCopy } from './removeCopy';
import { carry, isLostOnTheWay, whenBack } from './transfers';
import {
	createUploadRecord,
	deleteUpload,
	type FileToSend,
	folderForCopy,
	forgetCopy,
	forgetUploadedFile,
	forgetUploadFile,
	getUploadByPath,
	getUploadPath,
	noteUploadedFile,
	persistUploadError,
	persistUploadProgress,
	readUploadedFile,
	readUploadText,
	type UploadedFile,
	wasLocked
} from './uploadRows';

/** From then on a file is uploaded first, and shown in the room when that is confirmed. */
const TWO_STEPS_VERSION = '6.10.0';

/**
 * A file is stored for a later attempt, which may come after a new start. To store a large one, of more bytes than that,
 * would slow down its upload, so it is done only when the upload takes longer than these milliseconds.
 */
const LARGE = 10_000_000;
const KEEP_LARGE_AFTER = 1000;

/** The running uploads of all workspaces, and those that wait for their turn. */
const uploadQueue = new Map<string, AbortController>();

export const isUploading = (): boolean => uploadQueue.size > 0;

/** Nothing has been sent, and the room doesn't list the file either: it is still the caller's. */
export class UploadNotStarted extends Error {}

/**
 * Sends a file into a room, or into one of its threads. The room lists the upload until it is done; there a failed one can
 * be tried again. Resolves when the file has arrived or the user has called it off. An upload goes on when the user
 * selects another workspace.
 * @param isForceTryAgain Replaces an attempt that is still running.
 * @param before What is to stand in the room first. The file itself travels meanwhile.
 */
export async function sendFileMessage(
	rid: string,
	file: FileToSend,
	tmid: string | undefined,
	workspace: ConnectedWorkspace,
	isForceTryAgain = false,
	before: Promise<unknown> = textsUnderway(workspace, rid)
): Promise<void> {
	const { server, user, database } = workspace;
	const id = getUploadPath(file.path, rid);
	const key = keyOf(server, id);
	const login = workspace.client.currentLogin;
	if (uploadQueue.has(key) && !isForceTryAgain) {
		alert(i18n.t('FileUpload_Error'), i18n.t('Upload_in_progress'));
		throw new UploadNotStarted('Upload in progress');
	}
	const send = workspace.isBelow(TWO_STEPS_VERSION) ? sendAtOnce : sendInTwoSteps;
	const task = new AbortController();
	const { signal } = task;
	uploadQueue.get(key)?.abort();
	// Before there is a row: one without a task shows as failed.
	uploadQueue.set(key, task);
	const leaveQueue = () => uploadQueue.get(key) === task && uploadQueue.delete(key);

	try {
		// It may have changed since the last time.
		if (!isForceTryAgain) await forgetCopy(file.path, rid);
		const isLocked = await toldRooms(workspace).isKnownAsEncrypted(rid);
		await createUploadRecord(database, { rid, file, tmid, isLocked });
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
		const confirm = wasLocked(id, database) ? confirmRelease(id, rid, workspace) : confirmOpenWriting(rid, workspace);
		if (!(await confirm)) throw new Error('The user keeps the file');
		const sending = { to: workspace, id, rid, tmid, signal, onProgress, before };
		const text = (await finishEarlier(sending, file)) ?? (await send(sending, { ...file, msg }));
		if (signal.aborted) return;
		await deleteUpload(file.path, rid, database);
		if (text) void sendMessage(rid, text, tmid, user, undefined, sessionOfNow(workspace));
	} catch (error) {
		if (signal.aborted) return;
		// What the app says to itself is no reason to show.
		const told = toCallFailure(error).data ? failureText(error) : undefined;
		const reason = told ?? ((await isGone(file.path)) ? i18n.t('File_is_gone') : undefined);
		await persistUploadError(id, database, reason);
		void keepFile(file.path).catch(log);
		if (isLostOnTheWay(error)) {
			// Those before it have their turn first again.
			await settled(before);
			if (signal.aborted) return;
			whenBack(key, workspace, login, to => beginAgain(rid, file, tmid, to));
		}
		throw error;
	} finally {
		clearTimeout(keeping);
		leaveQueue();
	}
}

/** The last one of each room that has begun again by itself. They come to stand there in their order, too. */
const begunAgain = new Map<string, Promise<unknown>>();

async function beginAgain(...[rid, file, tmid, workspace]: Parameters<typeof sendFileMessage>): Promise<void> {
	const id = getUploadPath(file.path, rid);
	const room = keyOf(workspace.server, rid);
	const before = Promise.allSettled([begunAgain.get(room), textsUnderway(workspace, rid)]);
	const sending = getUploadByPath(id, workspace.database).then(row => {
		// The user may have been quicker, or has called it off.
		if (!row || uploadQueue.has(keyOf(workspace.server, id))) return;
		return sendFileMessage(rid, file, tmid, workspace, true, before);
	});
	begunAgain.set(room, sending);
	await sending;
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
	for (const { path, subscription } of await database.get(UPLOADS_TABLE).query().fetch())
		if (path) await forgetUploadFile(path, subscription.id ?? '').catch(log);
}

const keyOf = (server: string, id: string): string => `${server} ${id}`;

interface PreparedFile extends OutgoingFile<FileToSend> {
	/** What has to follow as a message of its own. */
	readonly text?: string;
}

async function prepare(rid: string, file: FileToSend, workspace: ConnectedWorkspace) {
	const outgoing = await encrypt(rid, await withReadableCopy(file, rid), workspace);
	const { path: uri } = outgoing.file;
	// An encrypted file is a copy, alone in its folder.
	const remove = () => deleteFile(uri.replace(/[^/]*$/, '')).catch(log);
	return { outgoing, uri, remove: outgoing.getContent ? remove : async () => {} };
}

/** Where files of encrypted rooms go as they are, what people write to them still stays secret. */
async function encrypt(rid: string, file: FileToSend, workspace: ConnectedWorkspace): Promise<PreparedFile> {
	const outgoing = await Encryption.encryptFile(rid, file, workspace);
	const text = [file.msg, file.description].filter(Boolean).join('\n');
	if (outgoing.getContent || !text || (await Encryption.isOpen(rid, workspace))) return outgoing;
	return { file: { ...file, msg: undefined, description: undefined }, text };
}

interface Sending extends Pick<FileToPost, 'onProgress'> {
	readonly to: ConnectedWorkspace;
	/** Of the upload's row. */
	readonly id: string;
	readonly rid: string;
	readonly tmid?: string;
	readonly signal: AbortSignal;
	readonly before: Promise<unknown>;
}

/** Does the work with the file in the form in which it may leave at that moment. */
async function withPrepared<Result>(
	{ to, rid, signal }: Sending,
	file: FileToSend,
	work: (ready: Awaited<ReturnType<typeof prepare>>) => Promise<Result>
): Promise<Result> {
	// At once, since whoever goes on to another workspace takes their keys with them.
	let ready = await prepare(rid, file, to);
	try {
		const kind = (file.size ?? 0) > LARGE ? 'large' : 'small upload';
		return await inFileTurn(to.server, kind, async () => {
			signal.throwIfAborted();
			// While the files before this one were on their way the room may have become encrypted.
			if (!ready.outgoing.getContent && !(await Encryption.isOpen(rid, to))) {
				await ready.remove();
				ready = await prepare(rid, file, to);
			}
			return work(ready);
		});
	} finally {
		await ready.remove();
	}
}

/** Each way resolves with what has to follow as a message of its own, if anything. */
async function sendAtOnce(sending: Sending, whole: FileToSend): Promise<string> {
	const { to, id, rid, tmid, before, ...transfer } = sending;
	await settled(before);
	return withPrepared(sending, whole, async ({ outgoing: { file, text = '' }, uri }) => {
		const ts = timeOfSending(to);
		noteUploadedFile(id, { message: {}, text, ts }, to.database);
		const removeCopy = await watchForCopy(sentFile(whole, ts, to), rid, to);
		const { description, msg } = file;
		const sent = { uri, ...partOf(file), fields: { description, msg, tmid } };
		const posting = carry('rooms.upload', { ...transfer, to }, moving =>
			postFileMessage(to, rid, { ...sent, ...moving })
		);
		removeCopy(await posting).catch(log);
		return text;
	});
}

async function sendInTwoSteps(sending: Sending, whole: FileToSend): Promise<string> {
	const { to, id, rid, before, ...transfer } = sending;
	const uploaded = await withPrepared(sending, whole, async ({ outgoing, uri }) => {
		const { file, fileContent, getContent, text } = outgoing;
		const fields = { content: fileContent && JSON.stringify(fileContent) };
		const sent = { uri, ...partOf(file), fields };
		const posting = carry('rooms.media', { ...transfer, to }, moving => postMedia(to, rid, { ...sent, ...moving }));
		const { _id: fileId, url } = await posting;
		const message = getContent
			? { t: E2E_MESSAGE_TYPE, content: await getContent(fileId, url) }
			: { msg: file.msg || undefined, description: file.description || undefined };
		return { fileId, url, message, text };
	});
	// Not in the queue: a file that waits here must not keep the one before it from its turn.
	await settled(before);
	const { url, ...file } = uploaded;
	const giveBack = await keepSentFile(whole, url, to.server);
	try {
		return await confirm(sending, { ...file, ts: timeOfSending(to) });
	} catch (error) {
		await giveBack();
		// Whoever has called it off needs it no longer.
		if (sending.signal.aborted) await forgetFile(whole.path).catch(log);
		throw error;
	}
}

const timeOfSending = ({ server }: ConnectedWorkspace): number => knownServerTime(server) ?? Date.now();

const settled = (work: Promise<unknown>): Promise<unknown> => work.catch(() => {});

async function confirm(
	{ to, id, rid, tmid, signal }: Sending,
	uploaded: UploadedFile & { readonly fileId: string }
): Promise<string> {
	const { fileId, message, text = '' } = uploaded;
	signal.throwIfAborted();
	// The upload may have taken minutes. The next attempt encrypts the file.
	if ((message.msg || message.description) && !(await Encryption.isOpen(rid, to))) {
		throw new Error('The room has been encrypted meanwhile');
	}
	noteUploadedFile(id, uploaded, to.database);
	await carry('rooms.mediaConfirm', { to, signal }, moving =>
		confirmMedia(to, { ...message, rid, fileId, tmid, signal: moving.signal })
	);
	return text;
}

/**
 * The last attempt may have brought the file to the workspace, and even into the room, and only the answer got lost.
 * Resolves with nothing when there was none, or when the file has to be encrypted by now.
 */
async function finishEarlier(sending: Sending, file: FileToSend): Promise<string | undefined> {
	const { to, id, rid } = sending;
	const uploaded = readUploadedFile(id, to.database);
	if (!uploaded) return undefined;
	const { fileId, message, text, ts } = uploaded;
	const room = await findOrNull(to.database.get(SUBSCRIPTIONS_TABLE), rid);
	const place = { rid, t: room?.t ?? 'c' };
	if (!fileId) return (await findMessageOfSent(sentFile(file, ts, to), place, to)) && (text ?? '');
	if (await findMessageOfFile({ _id: fileId, ts }, place, to)) return text ?? '';
	const isFit = message.t === E2E_MESSAGE_TYPE || text !== undefined || (await Encryption.isOpen(rid, to));
	if (isFit) return confirm(sending, { ...uploaded, fileId, ts: timeOfSending(to) });
	forgetUploadedFile(id, to.database);
	return undefined;
}

/** What another app has handed over can't be looked at so simply. */
async function isGone(uri: string): Promise<boolean> {
	if (!uri.startsWith('file:')) return false;
	try {
		await readStart(uri, 1);
		return false;
	} catch {
		return true;
	}
}

/**
 * Takes a failed upload from the room's list once the room turns out to have the file, and only the answer was lost. The
 * returned function stops looking for that.
 */
export function dropOnceArrived(
	file: Pick<FileToSend, 'path' | 'name' | 'size'>,
	rid: string,
	workspace: ConnectedWorkspace
): () => void {
	const { database } = workspace;
	const uploaded = readUploadedFile(getUploadPath(file.path, rid), database);
	if (!uploaded || uploaded.text) return () => {};
	const sent = uploaded.fileId ?? sentFile(file, uploaded.ts, workspace);
	return observeMessagesOfFile(sent, rid, database, messages => {
		if (messages.length) deleteUpload(file.path, rid, database).catch(log);
	});
}

/** As its message shows it. */
const sentFile = (file: Pick<FileToSend, 'name' | 'size'>, since: number, { user }: ConnectedWorkspace): SentFile => ({
	name: partOf(file).name,
	size: file.size || undefined,
	author: user.id ?? '',
	since
});

const partOf = ({ name, type }: Pick<FileToSend, 'name' | 'type'>) => ({
	name: name || 'fileMessage',
	type: type || 'application/octet-stream'
});

/**
 * What another app has handed over can be read only once it is copied. The name comes from outside, and on devices it is
 * the one that the workspace is told, so each copy has a folder of its own.
 */
async function withReadableCopy(file: FileToSend, rid: string): Promise<FileToSend> {
	if (file.path.startsWith('file://')) return file;
	const path = `${folderForCopy(file.path, rid)}${pathSegment(file.name ?? '')}`;
	if (!(await getFileInfo(path)).exists) {
		const part = `${path}.part`;
		await copyFile(file.path, part);
		await moveFile(part, path);
	}
	return { ...file, path };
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
