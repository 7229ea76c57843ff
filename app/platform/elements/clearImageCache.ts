import { Image } from 'expo-image';

/** Forgets the pictures that were fetched, in memory and on the disk. */
export async function clearImageCache(): Promise<void> {
	await Image.clearMemoryCache();
	await Image.clearDiskCache();
}
