/*
 * Fetches a picture into the kept ones and tells whether that worked.
 */
import { keepPicture } from './keptPictures.web';

export async function prefetchImage(url: string): Promise<boolean> {
	let stop = () => {};
	const isThere = await new Promise<boolean>(resolve => {
		stop = keepPicture(url, () => resolve(true), { onError: () => resolve(false) });
	});
	// Ends only this use: the picture stays kept for the next view.
	stop();
	return isThere;
}
