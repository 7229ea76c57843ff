import { forgetPictures } from './keptPictures.web';

/** Most pictures lie in the browser's own cache, which no page can empty. */
export async function clearImageCache(): Promise<void> {
	forgetPictures();
}
