/** Where the files that other apps hand over are kept: each in a folder of its own. */
import { cacheDirectory } from './files';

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
