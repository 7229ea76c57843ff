/** Fetches the media of messages into the cache. All who show the same file share one download. */
import type { Attachment } from '@/database/models/values';
import { Encryption } from '@/encryption/Encryption';
import type { MediaType } from '@/helpers/fileNames';
import { deleteFile, moveFile } from '@/platform/files/files';
import { readStart } from '@/platform/files/parts';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { inFileTurn } from '@/server/fileTurns';
import { fetchFile } from './fetchFile';
import { getFilePath } from './mediaCache';
import { persistMessage } from './persistMessage';

export interface MediaDownload {
	/** Empty for what no stored message shows. */
	readonly messageId: string;
	readonly type: MediaType;
	readonly mimeType?: string;
	readonly downloadUrl: string;
	/** Of an encrypted file. */
	readonly encryption?: Attachment['encryption'];
	/** SHA-256 of the decrypted file. */
	readonly originalChecksum?: string;
}

interface Download {
	/** The local file's address. */
	readonly uri: Promise<string>;
	cancel(): void;
}

/** By address. */
const running = new Map<string, Download>();

export const isDownloadActive = (url: string): boolean => running.has(url);

/** For all who wait for it. */
export function cancelDownload(url: string): void {
	running.get(url)?.cancel();
	running.delete(url);
}

/** Joins the download that is under way, or begins one. Resolves with the local file's address. */
export async function downloadMediaFile(media: MediaDownload, workspace: ConnectedWorkspace): Promise<string> {
	const { downloadUrl: url, messageId, encryption } = media;
	const uri = await (running.get(url) ?? begin(media, workspace)).uri;
	await persistMessage({ messageId, uri, url, isEncrypted: !!encryption }, workspace.database);
	return uri;
}

function begin(media: MediaDownload, workspace: ConnectedWorkspace): Download {
	const { downloadUrl } = media;
	const calling = new AbortController();
	const cancel = () => calling.abort();
	const forget = workspace.onLeave(cancel);
	const uri = fetchIntoCache(media, workspace, calling.signal).finally(() => {
		forget();
		// After a cancel the next one may have begun already.
		if (running.get(downloadUrl) === download) running.delete(downloadUrl);
	});
	const download = { uri, cancel };
	running.set(downloadUrl, download);
	return download;
}

async function fetchIntoCache(
	{ type, mimeType, downloadUrl, encryption, originalChecksum }: MediaDownload,
	workspace: ConnectedWorkspace,
	signal: AbortSignal
): Promise<string> {
	const place = getFilePath({ type, mimeType, urlToCache: downloadUrl }, workspace.server);
	if (!place) throw new Error('The address has no place in the cache');
	// Whatever stands at its place counts as readable.
	const to = encryption ? `${place}.encrypted` : place;
	const download = () => fetchFile({ url: downloadUrl, to, signal }, workspace);
	await inFileTurn(workspace.server, type === 'video' ? 'large' : 'small', download);
	if (!encryption && (await isText(to))) {
		await deleteFile(to);
		throw new Error('A text came in place of the file');
	}
	if (encryption) {
		await decrypt({ uri: to, encryption, checksum: originalChecksum });
		await moveFile(to, place);
	}
	return place;
}

/**
 * Networks that want a login answer everything with a page of their own, and proxies with an error, as if all were well.
 * Kept as the medium it would stay for good. (A broken copy of an encrypted file is found out by its checksum.) Only of
 * drawings is the medium itself a text, in XML; all others have bytes that no text has.
 */
async function isText(uri: string): Promise<boolean> {
	const beginning = await readStart(uri, 1000);
	const text = String.fromCharCode(...beginning).replace(/^\xef\xbb\xbf/, '');
	return /^\s*(<!doctype html|<html)/i.test(text) || !(/^\s*</.test(text) || beginning.some(byte => byte < 9));
}

interface EncryptedFile {
	readonly uri: string;
	readonly encryption: NonNullable<Attachment['encryption']>;
	readonly checksum: string | undefined;
}

/** In its place. A file that can't be decrypted isn't kept. */
export async function decrypt({ uri, encryption, checksum }: EncryptedFile): Promise<void> {
	try {
		if (!checksum) throw new Error('Missing checksum');
		const decrypted = await Encryption.addFileToDecryptFileQueue(uri, encryption, checksum);
		if (!decrypted) throw new Error('The file is damaged');
	} catch (error) {
		await deleteFile(uri);
		throw error;
	}
}
