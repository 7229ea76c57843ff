import { Image } from 'react-native';

/** Whether the image could be fetched; it is then ready to be shown. */
export async function prefetchImage(url: string): Promise<boolean> {
	try {
		await Image.prefetch(url);
		return true;
	} catch {
		return false;
	}
}
