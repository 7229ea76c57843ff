import { Directory, File, Paths } from 'expo-file-system';
import { pathSegment } from './pathSegment';

let named = 0;

/**
 * An address for a file of just this name, in a folder of its own. Whoever is sent a file is told its name on the device.
 */
export function placeNamed(name: string): string {
	named += 1;
	const folder = new Directory(Paths.cache, 'named', `${Date.now()}-${named}`);
	return `${folder.uri.replace(/\/$/, '')}/${pathSegment(name)}`;
}

/** Makes sure that a file can be written there: its folder exists, and no older file is in the way. */
export function makePlace(uri: string): File {
	const file = new File(uri);
	file.parentDirectory.create({ intermediates: true, idempotent: true });
	if (file.exists) file.delete();
	return file;
}
