import { Album } from 'expo-media-library';
// biome-ignore lint/correctness/useReactNativePlatformComponents: there is no build for other devices.
import { PermissionsAndroid } from 'react-native';
import type { GalleryRequest } from './galleryTypes';

const ALBUM = 'Sorvel';

/** Newer systems let an app add to the gallery without being asked; this then shows nothing. */
export async function askForGallery({ title, message }: GalleryRequest): Promise<void> {
	const permission = PermissionsAndroid.PERMISSIONS.WRITE_EXTERNAL_STORAGE;
	if (permission) await PermissionsAndroid.request(permission, { title, message, buttonPositive: 'Ok' });
}

/** Copies a picture or a video into the app's album. The copy is called as the file is. */
export async function saveToGallery(uri: string, _name: string): Promise<void> {
	// An album that exists already is added to.
	await Album.create(ALBUM, [uri]);
}
