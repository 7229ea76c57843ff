import { File, FileMode } from 'expo-file-system';
import { cacheDirectory, deleteFile } from '../files/files';
import { makePlace } from '../files/makePlace';
import { makeSeekable } from './seekable';

/** Hours of speech. What is larger isn't taken into memory. */
const LARGEST = 50 << 20;

let copies = 0;

/** A copy that the player can measure, which is the caller's to delete. Null where the file itself will do. */
export async function makeSeekableCopy(uri: string): Promise<string | null> {
	if (!uri.startsWith('file:') || !mayBeBare(uri)) return null;
	const content = await new File(uri).bytes();
	const frame = makeSeekable(content);
	if (!frame) return null;
	copies += 1;
	const copy = `${cacheDirectory}sounds/${Date.now()}-${copies}.m4a`;
	try {
		const place = makePlace(copy);
		place.create();
		const target = place.open(FileMode.WriteOnly);
		try {
			for (const part of [frame.before, content, frame.after]) target.writeBytes(part);
		} finally {
			target.close();
		}
		return copy;
	} catch (error) {
		await deleteFile(copy);
		throw error;
	}
}

/** Judged by the first two bytes, so that other sounds aren't read for nothing. */
function mayBeBare(uri: string): boolean {
	const file = new File(uri);
	if ((file.size ?? 0) > LARGEST) return false;
	const source = file.open(FileMode.ReadOnly);
	try {
		const [first = 0, second = 0] = source.readBytes(2);
		return first === 0xff && (second & 0xf6) === 0xf0;
	} finally {
		source.close();
	}
}
