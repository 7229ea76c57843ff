/** Where the files that other apps hand over are kept: each in a folder of its own. */
import { cacheDirectory, copyFile, deleteFile } from './files';

export const sharedFolder = `${cacheDirectory}shared/`;

/**
 * Whether the address is of such a file. Anybody can write a link that names files, and only these may be shared by it: the
 * app has others, which are nobody else's business.
 */
export function isSharedFile(uri: string): boolean {
	const [folder = '', name = '', ...rest] = uri.startsWith(sharedFolder)
		? uri.slice(sharedFolder.length).split('/')
		: [];
	return /^[\w-]+$/.test(folder) && isName(name) && rest.length === 0;
}

function isName(encoded: string): boolean {
	try {
		return !/^\.*$|[/\\\0]/.test(decodeURIComponent(encoded));
	} catch {
		return false;
	}
}

/** Those that are on their way here. A storage in the cloud may take long, or never answer. */
const arrivals = new Map<string, Promise<void>>();

export const isArriving = (uri: string): boolean => arrivals.has(uri);
export const whenArrived = async (uri: string): Promise<void> => arrivals.get(uri);

export function fetchShared(from: string, place: string): void {
	const arrival = copyFile(from, place)
		// Half a file is none.
		.catch(() => deleteFile(place))
		.catch(() => {})
		.finally(() => arrivals.delete(place));
	arrivals.set(place, arrival);
}
