/** The app's own files on the device, by their "file://" addresses. */
import { Directory, File, Paths } from 'expo-file-system';
import { copyAsync } from 'expo-file-system/legacy';
import type { FileInfo } from './fileTypes';
import { makePlace } from './makePlace';

/** Kept until the app deletes it. Ends with "/". */
export const documentDirectory = withSlash(Paths.document.uri);

/** The system may empty it when it needs the room. Ends with "/". */
export const cacheDirectory = withSlash(Paths.cache.uri);

export async function getFileInfo(uri: string): Promise<FileInfo> {
	const file = new File(uri);
	return { uri, exists: file.exists, size: file.exists ? (file.size ?? 0) : 0 };
}

/** Also takes a "content://" address that another app has handed over. Folders on the way are made. */
export async function copyFile(from: string, to: string): Promise<void> {
	const place = makePlace(to);
	if (from.startsWith('file:')) await new File(from).copy(place);
	// Some apps make the content only while it is read, and the way above takes the size of such a file from before: 0.
	else await copyAsync({ from, to: place.uri });
}

export async function moveFile(from: string, to: string): Promise<void> {
	const file = new File(from);
	// It may have been moved there already, and its place is emptied first.
	if (!file.exists) throw new Error('There is no such file');
	await file.move(makePlace(to));
}

/** A folder goes with all that is in it. One that doesn't exist is no error. */
export async function deleteFile(uri: string): Promise<void> {
	const { exists, isDirectory } = Paths.info(uri);
	if (exists) (isDirectory ? new Directory(uri) : new File(uri)).delete();
}

/** The whole file as an address that holds it. */
export async function readAsDataUrl(uri: string, type: string): Promise<string> {
	const content = await new File(uri).base64();
	if (!content) throw new Error('There is nothing in the file');
	return `data:${type};base64,${content}`;
}

/** Only the browser forgets chosen files. */
export async function keepFile(_uri: string): Promise<void> {}

/** Gives a chosen file a place of the app's own. False when it isn't the app's to move. */
export async function takeOver(uri: string, to: string): Promise<boolean> {
	if (!uri.startsWith(cacheDirectory)) return false;
	await moveFile(uri, to);
	return true;
}

/** For a chosen file that nobody needs any more. Pickers and the recorder put copies of their own into the cache. */
export async function forgetFile(uri: string): Promise<void> {
	if (uri.startsWith(cacheDirectory)) await deleteFile(uri);
}

function withSlash(uri: string): string {
	return uri.endsWith('/') ? uri : `${uri}/`;
}
