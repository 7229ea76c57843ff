/** Files that are read or written anew piece by piece, so that a large one takes little memory. */
import { File, FileMode } from 'expo-file-system';
import { deleteFile, moveFile } from './files';
import type { FilePart } from './fileTypes';
import { makePlace } from './makePlace';

const PART = 1 << 20;

export async function readParts(uri: string, use: (part: FilePart) => void | Promise<void>): Promise<void> {
	const source = new File(uri).open(FileMode.ReadOnly);
	try {
		for (let part = source.readBytes(PART); part.length; part = source.readBytes(PART)) await use(part);
	} finally {
		source.close();
	}
}

export async function readStart(uri: string, length: number): Promise<FilePart> {
	const source = new File(uri).open(FileMode.ReadOnly);
	try {
		return source.readBytes(length);
	} finally {
		source.close();
	}
}

/** Writes a changed copy, which may take the file's own place. Every part but the last has the same even length. */
export async function rewriteFile(
	from: string,
	to: string,
	change: (part: FilePart) => Promise<FilePart>
): Promise<void> {
	const unfinished = `${to}.part`;
	try {
		const place = makePlace(unfinished);
		place.create();
		const target = place.open(FileMode.WriteOnly);
		try {
			await readParts(from, async part => target.writeBytes(await change(part)));
		} finally {
			target.close();
		}
		await moveFile(unfinished, to);
	} catch (error) {
		await deleteFile(unfinished);
		throw error;
	}
}
