/** The files that another app has handed over, as the link with them names them. */
import mime from 'mime';
import { getFilenameFromUri } from '@/helpers/fileNames';
import log from '@/lib/log';
import { withLimit } from '@/lib/waits/withLimit';
import { forgetFile, getFileInfo } from '@/platform/files/files';
import type { PickedFile } from '@/platform/files/pickerTypes';
import { isArriving, isSharedFile, whenArrived } from '@/platform/files/sharedFolder';

/** A name may hold a comma, too, so only one before the next address parts them. */
export const sharedAddresses = (mediaUris = ''): string[] =>
	mediaUris.split(/,(?=file:\/\/|content:\/\/)/).filter(isSharedFile);

export interface SharedFiles {
	readonly files: readonly PickedFile[];
	/** The names of those that the app didn't get. */
	readonly missing: readonly string[];
	/** Some of those are still on their way. */
	readonly isComing: boolean;
}

/** In milliseconds, for a film from a storage in the cloud. */
const ARRIVAL_LIMIT = 120_000;

/** Ends as well when it takes too long. */
export async function waitForSharedFiles(mediaUris?: string): Promise<void> {
	await withLimit(Promise.all(sharedAddresses(mediaUris).map(whenArrived)), ARRIVAL_LIMIT);
}

/** In their order. One that can't be read keeps none of the others back. */
export async function readSharedFiles(mediaUris?: string): Promise<SharedFiles> {
	const addresses = sharedAddresses(mediaUris);
	const isComing = addresses.some(isArriving);
	const found = await Promise.all(
		addresses.map(async path => {
			const filename = getFilenameFromUri(path) ?? '';
			const { exists, size } = await getFileInfo(path).catch(() => ({ exists: false, size: 0 }));
			const isWhole = exists && !isArriving(path);
			return { path, filename, size, isWhole, mime: mime.getType(filename) ?? undefined };
		})
	);
	return {
		files: found.filter(({ isWhole }) => isWhole).map(({ isWhole: _, ...file }) => file),
		missing: found.filter(({ isWhole }) => !isWhole).map(({ filename }) => filename),
		isComing
	};
}

/** For those that nobody sends, also when they are still on their way. */
export function forgetSharedFiles(mediaUris?: string, except: readonly PickedFile[] = []): void {
	for (const path of sharedAddresses(mediaUris)) {
		if (except.some(file => file.path === path)) continue;
		whenArrived(path)
			.then(() => forgetFile(path))
			.catch(log);
	}
}
