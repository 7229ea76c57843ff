/** The files that another app has handed over, as the link with them names them. */
import mime from 'mime';
import { getFilenameFromUri } from '@/helpers/fileNames';
import log from '@/lib/log';
import { forgetFile, getFileInfo } from '@/platform/files/files';
import type { PickedFile } from '@/platform/files/pickerTypes';
import { isSharedFile } from '@/platform/files/sharedFolder';

/** A name may hold a comma, too, so only one before the next address parts them. */
export const sharedAddresses = (mediaUris = ''): string[] =>
	mediaUris.split(/,(?=file:\/\/|content:\/\/)/).filter(isSharedFile);

interface SharedFiles {
	readonly files: readonly PickedFile[];
	/** The names of those that the app didn't get. */
	readonly missing: readonly string[];
}

/** In their order. One that can't be read keeps none of the others back. */
export async function readSharedFiles(mediaUris?: string): Promise<SharedFiles> {
	const found = await Promise.all(
		sharedAddresses(mediaUris).map(async path => {
			const filename = getFilenameFromUri(path) ?? '';
			const { exists, size } = await getFileInfo(path).catch(() => ({ exists: false, size: 0 }));
			return { path, filename, size, exists, mime: mime.getType(filename) ?? undefined };
		})
	);
	return {
		files: found.filter(({ exists }) => exists).map(({ exists: _, ...file }) => file),
		missing: found.filter(({ exists }) => !exists).map(({ filename }) => filename)
	};
}

/** For those that nobody sends. */
export function forgetSharedFiles(mediaUris?: string): void {
	for (const path of sharedAddresses(mediaUris)) forgetFile(path).catch(log);
}
