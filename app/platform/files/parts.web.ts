/*
 * Reads and rewrites stored files in pieces of 1 MiB, the rewriting by way of the reading.
 */
import { readFile, writeFile } from './files.web';
import type { FilePart } from './fileTypes';

const PART = 1 << 20;

export async function readParts(uri: string, use: (part: FilePart) => void | Promise<void>): Promise<void> {
	const file = await readFile(uri);
	if (!file) throw new Error('There is no such file');
	// A file of 2.5 MiB comes as 1, 1 and 0.5; an empty one never reaches the callback.
	for (let start = 0; start < file.size; start += PART)
		await use(new Uint8Array(await file.slice(start, start + PART).arrayBuffer()));
}

export async function readStart(uri: string, length: number): Promise<FilePart> {
	const file = await readFile(uri);
	if (!file) throw new Error('There is no such file');
	return new Uint8Array(await file.slice(0, length).arrayBuffer());
}

export async function rewriteFile(
	from: string,
	to: string,
	change: (part: FilePart) => Promise<FilePart>
): Promise<void> {
	const parts: Blob[] = [];
	// As a Blob each part can lie on the disk until all are there.
	await readParts(from, async part => void parts.push(new Blob([await change(part)])));
	// Stored only once every part is changed, so a failed change leaves the target as it was, even
	// where it is the source.
	await writeFile(to, new Blob(parts));
}
