/**
 * The app's own files in the browser, under addresses like those of a device. What is downloaded stays in the browser's
 * storage. A file that the user has chosen is only a reference to the file on their disk, so even a large one takes no
 * memory; it is gone with the page unless it is kept.
 */
import type { FileInfo } from './fileTypes';

export const documentDirectory = 'file:///documents/';
export const cacheDirectory = 'file:///cache/';

const STORE = 'files';

/** Files that live as long as the page: chosen ones, and all where the browser stores nothing. */
const ofThisPage = new Map<string, Blob>();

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
	const file = ofThisPage.get(uri);
	if (file) return file;
	if (uri.startsWith('blob:') || uri.startsWith('data:')) return (await fetch(uri)).blob();
	return (await inStore<Blob | undefined>('readonly', store => store.get(uri)).catch(() => undefined)) ?? undefined;
}

export async function writeFile(uri: string, file: Blob): Promise<void> {
	try {
		await inStore('readwrite', store => store.put(file, uri));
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
	const folder = uri.endsWith('/') ? uri : `${uri}/`;
	for (const path of ofThisPage.keys()) {
		if (path === uri || path.startsWith(folder)) ofThisPage.delete(path);
	}
	await inStore('readwrite', store => {
		store.delete(uri);
		return store.delete(IDBKeyRange.bound(folder, `${folder}\uffff`));
	});
}

/** Stores a chosen file, so that it outlives the page. */
export async function keepFile(uri: string): Promise<void> {
	const file = ofThisPage.get(uri);
	if (file) await writeFile(uri, file);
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

function openStore(): Promise<IDBDatabase> {
	return new Promise((resolve, reject) => {
		const request = indexedDB.open('files', 1);
		request.onupgradeneeded = () => request.result.createObjectStore(STORE);
		request.onsuccess = () => resolve(request.result);
		request.onerror = () => reject(request.error);
	});
}
