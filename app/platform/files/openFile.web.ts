import { openLocalSource } from './localSource.web';

/** How long a slow disk may take to begin reading. */
const HAND_OVER = 60_000;

/**
 * Saves the file among the browser's downloads. It is never shown in a page: a file of the app has the app's own origin,
 * and a page or a drawing that somebody has sent could do there whatever the user can.
 */
export async function openFile(uri: string, name: string): Promise<boolean> {
	const { address, close } = await openLocalSource(uri);
	const link = document.createElement('a');
	link.href = address;
	link.download = name;
	link.click();
	setTimeout(close, HAND_OVER);
	return true;
}
