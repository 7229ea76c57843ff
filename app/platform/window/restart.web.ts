import { untilStored } from '../storage/databaseAdapter';
import { reloadPage } from './pageClose.web';

/** In milliseconds. */
const LONGEST_SAVE = 3000;

/**
 * Starts the app anew, as if it had been closed and opened again. It mustn't forget who has just signed in, and a closing
 * page on a busy device may not get that stored.
 */
export function restartApp(): void {
	const late = new Promise(resolve => setTimeout(resolve, LONGEST_SAVE));
	Promise.race([untilStored(), late])
		.catch(() => {})
		.finally(reloadPage);
}
