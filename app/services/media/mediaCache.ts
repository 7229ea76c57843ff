/**
 * Where the pictures, sounds and videos of messages are kept once they have been downloaded: a folder for each workspace.
 * The place follows from the address alone, without its query, which carries the login of the moment.
 */

import { sanitizeLikeString } from '@/database/nameSearch';
import { formatAttachmentUrl, isOfWorkspace } from '@/helpers/attachmentUrl';
import { getFilename, type MediaType, sanitizeFileName } from '@/helpers/fileNames';
import { digestOf } from '@/lib/digest';
import log from '@/lib/log';
import { clearImageCache } from '@/platform/elements/clearImageCache';
import { deleteFile, documentDirectory, getFileInfo, moveFile, takeOver } from '@/platform/files/files';
import type { FileInfo } from '@/platform/files/fileTypes';
import { store } from '@/store/holder';

export interface CachedMedia {
	readonly type: MediaType;
	readonly mimeType?: string;
	readonly urlToCache?: string;
}

/** Nothing for an address that names no folder of its own. */
export function getFilePath(
	{ type, mimeType, urlToCache }: CachedMedia,
	server = store.getState().server.server
): string | null {
	if (!urlToCache) return null;
	const [url = ''] = urlToCache.split('?');
	const folder = folderOf(urlToCache, url, server);
	return folder && `${folderOfWorkspace(server)}${folder}/${sanitizeFileName(getFilename({ url, type, mimeType }))}`;
}

interface SentFile {
	readonly path: string;
	readonly type?: string | null;
}

/** What the user has sent needn't be fetched back: their own file takes the place of the copy. */
export async function keepSentFile(file: SentFile, url: string | undefined, server: string): Promise<void> {
	const place = placeOfSent(file, url, server);
	if (place) await takeOver(file.path, place).catch(log);
}

/** For a file that hasn't got into its room after all. The app may have ended in between. */
export async function giveBackSentFile(file: SentFile, url: string | undefined, server: string): Promise<void> {
	const place = placeOfSent(file, url, server);
	if (!place || !file.path.startsWith('file:')) return;
	const isKept = (await getFileInfo(place)).exists && !(await getFileInfo(file.path)).exists;
	if (isKept) await moveFile(place, file.path).catch(log);
}

function placeOfSent({ type }: SentFile, url: string | undefined, server: string): string | null {
	const [, kind] = /^(image|audio|video)\//.exec(type ?? '') ?? [];
	const urlToCache = url && formatAttachmentUrl(url, '', '', server);
	return kind ? getFilePath({ type: kind as MediaType, mimeType: type ?? undefined, urlToCache }, server) : null;
}

/** The file as far as it is there, or nothing when it can't be told. */
export async function getMediaCache(media: CachedMedia, server?: string): Promise<FileInfo | null> {
	try {
		const path = getFilePath(media, server);
		return path ? await getFileInfo(path) : null;
	} catch (error) {
		log(error);
		return null;
	}
}

export async function deleteMediaFiles(server: string): Promise<void> {
	try {
		await deleteFile(folderOfWorkspace(server));
		// It holds smaller copies of the pictures, also of those that came encrypted.
		await clearImageCache();
	} catch (error) {
		log(error);
	}
}

/** A file that another app is to open keeps its name, so each has a folder of its own. */
export const folderForOpening = (url: string): string =>
	`${folderOfWorkspace(store.getState().server.server)}opened/${nameOf(url)}/`;

const folderOfWorkspace = (server: string) => `${documentDirectory}${sanitizeLikeString(server)}/`;

const nameOf = (address: string) => digestOf(address).slice(0, 32);

/**
 * An upload has a folder of its own, named after its id. Elsewhere many pictures may share folder and name, and the query
 * may tell them apart.
 */
function folderOf(address: string, url: string, server: string): string | null {
	const [, id] = /\/file-upload\/([^/]*)\/[^/]*$/.exec(url) ?? [];
	if (id === undefined || !isOfWorkspace(address, server)) return nameOf(withoutLogin(address));
	const name = id.replace(/[\\%]/g, '_');
	return ['', '.', '..'].includes(name) ? null : name;
}

const withoutLogin = (address: string): string =>
	address.replace(/([?&])vq_(uid|token)=[^&#]*/g, '$1').replace(/[?&]+(?=#|$)/, '');
