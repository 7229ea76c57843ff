/** Brings a file into its room, in the form in which it may leave at that moment, and only once. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import { Encryption } from '@/encryption/Encryption';
import type { OutgoingFile } from '@/encryption/formats/files';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { copyFile, deleteFile, forgetFile, getFileInfo, moveFile } from '@/platform/files/files';
import { pathSegment } from '@/platform/files/pathSegment';
import { confirmMedia, type FileToPost, postFileMessage, postMedia } from '@/server/calls/uploads';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { inFileTurn } from '@/server/fileTurns';
import { isRefusal } from '@/store/callFailure';
import { giveBackSentFile, keepSentFile } from '../media/mediaCache';
import { findMessageOfFile, findMessageOfSent, type SentFile } from '../messages/messageOfFile';
import { knownServerTime } from '../session/serverClock';
import { watchForCopy } from './removeCopy';
import { carry } from './transfers';
import { type FileToSend, folderForCopy, noteUpload, readUploadNote, type UploadedFile } from './uploadRows';

/** From then on a file is uploaded first, and shown in the room when that is confirmed. */
const TWO_STEPS_VERSION = '6.10.0';

/** In bytes. */
export const LARGE = 10_000_000;

export interface Sending extends Pick<FileToPost, 'onProgress'> {
	readonly to: ConnectedWorkspace;
	/** Of the upload's row. */
	readonly id: string;
	readonly rid: string;
	readonly tmid?: string;
	readonly signal: AbortSignal;
	/** What is to stand in the room first. The file itself travels meanwhile, where the workspace lets it. */
	readonly before: Promise<unknown>;
}

/** Resolves with what has to follow as a message of its own, if anything. */
export async function deliverFile(sending: Sending, file: FileToSend): Promise<string> {
	const send = sending.to.isBelow(TWO_STEPS_VERSION) ? sendAtOnce : sendInTwoSteps;
	return (await finishEarlier(sending, file)) ?? send(sending, file);
}

async function sendAtOnce(sending: Sending, whole: FileToSend): Promise<string> {
	const { to, id, rid, tmid, before, ...transfer } = sending;
	await before;
	return withPrepared(sending, whole, async ({ file, text = '' }) => {
		const ts = timeOfSending(to);
		noteUpload(id, { uploaded: { message: {}, text, ts } }, to.database);
		const removeCopy = await watchForCopy(sentFile(whole, ts, to), rid, to);
		const { description, msg } = file;
		const sent = { ...partOf(file), fields: { description, msg, tmid } };
		const posting = carry('rooms.upload', { ...transfer, to }, moving =>
			postFileMessage(to, rid, { ...sent, ...moving })
		);
		removeCopy(await posting).catch(log);
		return text;
	});
}

async function sendInTwoSteps(sending: Sending, whole: FileToSend): Promise<string> {
	const { to, id: _, rid, before: __, ...transfer } = sending;
	const uploaded = await withPrepared(sending, whole, async ({ file, fileContent, getContent, text }) => {
		const sent = { ...partOf(file), fields: { content: fileContent && JSON.stringify(fileContent) } };
		const posting = carry('rooms.media', { ...transfer, to }, moving => postMedia(to, rid, { ...sent, ...moving }));
		const { _id: fileId, url } = await posting;
		const message = getContent
			? { t: E2E_MESSAGE_TYPE, content: await getContent(fileId, url) }
			: { msg: file.msg || undefined, description: file.description || undefined };
		return { fileId, url, message, text };
	});
	return confirm(sending, whole, uploaded);
}

async function confirm(
	{ to, id, rid, tmid, signal, before }: Sending,
	whole: FileToSend,
	uploaded: Omit<UploadedFile, 'ts'> & { readonly fileId: string }
): Promise<string> {
	await before;
	const { fileId, url, message, text = '' } = uploaded;
	// The upload may have taken minutes. The next attempt encrypts the file.
	if ((message.msg || message.description) && !(await Encryption.isOpen(rid, to))) {
		throw new Error('The room has been encrypted meanwhile');
	}
	// From here on a later attempt needs the note, not the file.
	signal.throwIfAborted();
	noteUpload(id, { uploaded: { ...uploaded, ts: timeOfSending(to) } }, to.database);
	const removeCopy = await watchForCopy(fileId, rid, to);
	await keepSentFile(whole, url, to.server);
	const confirming = carry('rooms.mediaConfirm', { to, signal }, moving =>
		confirmMedia(to, { ...message, rid, fileId, tmid, signal: moving.signal })
	);
	try {
		removeCopy(await confirming).catch(log);
	} catch (error) {
		await giveBackSentFile(whole, url, to.server);
		// Whoever has called it off needs it no longer.
		if (signal.aborted) await forgetFile(whole.path).catch(log);
		throw error;
	}
	return text;
}

/**
 * The last attempt may have brought the file to the workspace, and even into the room, and only the answer got lost.
 * Resolves with nothing when there was none, or when the file has to be encrypted by now.
 */
async function finishEarlier(sending: Sending, file: FileToSend): Promise<string | undefined> {
	const { to, id, rid } = sending;
	const { uploaded } = readUploadNote(id, to.database);
	if (!uploaded) return undefined;
	const { fileId, message, text, ts } = uploaded;
	const room = await getSubscriptionByRoomId(rid, to.database);
	const place = { rid, t: room?.t ?? 'c' };
	const arrived = fileId
		? await findMessageOfFile({ _id: fileId, ts }, place, to)
		: await findMessageOfSent(sentFile(file, ts, to), place, to);
	if (arrived) return text ?? '';
	const isFit = message.t === E2E_MESSAGE_TYPE || text !== undefined || (await Encryption.isOpen(rid, to));
	if (fileId && isFit) {
		try {
			return await confirm(sending, file, { ...uploaded, fileId });
		} catch (error) {
			// A workspace needn't keep for ever what nobody has confirmed.
			if (!isRefusal(error)) throw error;
		}
	}
	await giveBackSentFile(file, uploaded.url, to.server);
	noteUpload(id, { uploaded: undefined }, to.database);
	return undefined;
}

type Prepared = OutgoingFile<FileToSend> & {
	/** What has to follow as a message of its own. */
	readonly text?: string;
};

/** Does the work with the file in the form in which it may leave at that moment. */
async function withPrepared<Result>(
	{ to, rid, signal }: Sending,
	file: FileToSend,
	work: (ready: Prepared) => Promise<Result>
): Promise<Result> {
	// At once, since whoever goes on to another workspace takes their keys with them.
	let ready = await prepare(rid, file, to);
	try {
		return await inFileTurn(to.server, (file.size ?? 0) > LARGE ? 'large' : 'small upload', async () => {
			signal.throwIfAborted();
			// While the files before this one were on their way the room may have become encrypted.
			if (!ready.getContent && !(await Encryption.isOpen(rid, to))) ready = await prepare(rid, file, to);
			return work(ready);
		});
	} finally {
		// An encrypted file is a copy, alone in its folder.
		if (ready.getContent) await deleteFile(ready.file.path.replace(/[^/]*$/, '')).catch(log);
	}
}

/** Where files of encrypted rooms go as they are, what people write to them still stays secret. */
async function prepare(rid: string, whole: FileToSend, workspace: ConnectedWorkspace): Promise<Prepared> {
	const file = await withReadableCopy(whole, rid);
	const outgoing = await Encryption.encryptFile(rid, file, workspace);
	const text = [file.msg, file.description].filter(Boolean).join('\n');
	if (outgoing.getContent || !text || (await Encryption.isOpen(rid, workspace))) return outgoing;
	return { file: { ...file, msg: undefined, description: undefined }, text };
}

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

const timeOfSending = ({ server }: ConnectedWorkspace): number => knownServerTime(server) ?? Date.now();

/** As its message shows it. */
const sentFile = (file: FileToSend, since: number, { user }: ConnectedWorkspace): SentFile => ({
	name: partOf(file).name,
	size: file.size || undefined,
	author: user.id ?? '',
	since
});

const partOf = ({ path, name, type }: FileToSend) => ({
	uri: path,
	name: name || 'fileMessage',
	type: type || 'application/octet-stream'
});
