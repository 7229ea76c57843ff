/**
 * The app's own files in the browser, under addresses like those of a device. What is downloaded stays in the browser's
 * storage. A file that the user has chosen is only a reference to the file on their disk, so even a large one takes no
 * memory; it is gone with the page unless it is kept.
 */
import { bufferToB64 } from '../crypto/encodings';
import { openPageDatabase } from '../storage/pageDatabase.web';
import type { FileInfo } from './fileTypes';

export const documentDirectory = 'file:///documents/';
export const cacheDirectory = 'file:///cache/';

const STORE = 'files';

/** Files that live as long as the page: chosen ones, and all where the browser stores nothing. */
const ofThisPage = new Map<string, Blob>();

/**
 * What was read last, so that a room that is opened again shows its pictures at once. These are references: the content
 * stays on the disk.
 */
const recent = new Map<string, Blob>();
const MOST_RECENT = 200;
let changes = 0;
const listeners = new Set<(isGone: (uri: string) => boolean) => void>();

/** Tells of files that are deleted or written anew. */
export function onForgotten(listener: (isGone: (uri: string) => boolean) => void): void {
	listeners.add(listener);
}

let chosen = 0;
let opening: Promise<IDBDatabase> | undefined;

export async function getFileInfo(uri: string): Promise<FileInfo> {
	const file = await readFile(uri);
	return { uri, exists: Boolean(file), size: file?.size ?? 0 };
}

/** Gives a file of the page an address of the app's own. */
export function addFile(file: Blob, name = 'file'): string {
	chosen += 1;
	const uri = `file:///chosen/${Date.now()}-${chosen}/${encodeURIComponent(name)}`;
	ofThisPage.set(uri, file);
	return uri;
}

export async function readFile(uri: string): Promise<Blob | undefined> {
	const known = ofThisPage.get(uri) ?? recent.get(uri);
	if (known) return known;
	if (uri.startsWith('blob:') || uri.startsWith('data:')) return (await fetch(uri)).blob();
	const changesBefore = changes;
	const file = await inStore<Blob | undefined>('readonly', store => store.get(uri)).catch(() => undefined);
	if (!file) return undefined;
	// Somebody may have replaced or deleted it meanwhile.
	if (changes === changesBefore) recent.set(uri, file);
	const [oldest] = recent.keys();
	if (recent.size > MOST_RECENT && oldest) recent.delete(oldest);
	return file;
}

/** The whole file as an address that holds it. */
export async function readAsDataUrl(uri: string, type: string): Promise<string> {
	const file = await readFile(uri);
	if (!file?.size) throw new Error('There is nothing in the file');
	return `data:${type};base64,${bufferToB64(new Uint8Array(await file.arrayBuffer()))}`;
}

export async function writeFile(uri: string, file: Blob): Promise<void> {
	try {
		await inStore('readwrite', store => store.put(file, uri));
		forget(uri, recent);
		ofThisPage.delete(uri);
	} catch {
		// A private window may store nothing, or there is no room left.
		ofThisPage.set(uri, file);
	}
}

export async function copyFile(from: string, to: string): Promise<void> {
	const file = await readFile(from);
	if (!file) throw new Error('There is no such file');
	if (ofThisPage.has(from)) ofThisPage.set(to, file);
	else await writeFile(to, file);
}

export async function moveFile(from: string, to: string): Promise<void> {
	await copyFile(from, to);
	await deleteFile(from);
}

export async function deleteFile(uri: string): Promise<void> {
	const folder = folderAt(uri);
	forget(uri, ofThisPage);
	forget(uri, recent);
	await inStore('readwrite', store => {
		store.delete(uri);
		return store.delete(IDBKeyRange.bound(folder, `${folder}\uffff`));
	});
	forget(uri, recent);
}

const folderAt = (uri: string) => (uri.endsWith('/') ? uri : `${uri}/`);

/** A folder goes with all that is in it. */
function forget(uri: string, files: Map<string, Blob>): void {
	changes += 1;
	const isGone = (path: string) => path === uri || path.startsWith(folderAt(uri));
	for (const path of files.keys()) if (isGone(path)) files.delete(path);
	for (const tell of listeners) tell(isGone);
}

/** Stores a chosen file, so that it outlives the page. */
export async function keepFile(uri: string): Promise<void> {
	const file = ofThisPage.get(uri);
	if (file) await writeFile(uri, file);
}

/** Gives a chosen file a place of the app's own. There it is stored, while it can be read already. */
export async function takeOver(uri: string, to: string): Promise<boolean> {
	await moveFile(uri, to);
	void keepFile(to);
	return true;
}

/** For a chosen file that nobody needs any more. */
export const forgetFile = deleteFile;

async function inStore<Result>(mode: IDBTransactionMode, work: (store: IDBObjectStore) => IDBRequest): Promise<Result> {
	opening ??= openStore();
	opening.catch(() => {
		opening = undefined;
	});
	const transaction = (await opening).transaction(STORE, mode);
	const request = work(transaction.objectStore(STORE));
	return new Promise((resolve, reject) => {
		transaction.oncomplete = () => resolve(request.result as Result);
		transaction.onabort = () => reject(transaction.error ?? new Error('The file could not be stored'));
	});
}

const openStore = () =>
	openPageDatabase('files', STORE, () => {
		opening = undefined;
		forget('file:///', recent);
	});
