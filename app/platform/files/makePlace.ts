import { File } from 'expo-file-system';

/** Makes sure that a file can be written there: its folder exists, and no older file is in the way. */
export function makePlace(uri: string): File {
	const file = new File(uri);
	file.parentDirectory.create({ intermediates: true, idempotent: true });
	if (file.exists) file.delete();
	return file;
}
