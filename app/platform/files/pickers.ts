/** The ways to a file: the camera, the library of photos and videos, and all other files. Empty when the user gives up. */
import { getDocumentAsync } from 'expo-document-picker';
import {
	CameraType,
	getPendingResultAsync,
	type ImagePickerResult,
	launchCameraAsync,
	launchImageLibraryAsync,
	requestCameraPermissionsAsync,
	VideoExportPreset
} from 'expo-image-picker';
import { getItem, removeItem, setItem } from '../storage/plainKeyValue';
import { onAppStateChange } from '../window/appState';
import { moveFile } from './files';
import { placeNamed } from './makePlace';
import type { CameraOptions, CropOptions, PickedFile } from './pickerTypes';

export async function openCamera(options: CameraOptions): Promise<PickedFile[]> {
	const { mediaType, cropping = false, quality = 1, isFront = false, place } = options;
	const { granted } = await requestCameraPermissionsAsync();
	if (!granted) throw new Error('The camera may not be used');
	const isVideo = mediaType === 'video';
	const mediaTypes = isVideo ? 'videos' : 'images';
	const cameraType = isFront ? CameraType.front : CameraType.back;
	const settings = { mediaTypes, allowsEditing: cropping && !isVideo, quality, cameraType } as const;
	return pickFor(place, () => launchCameraAsync(settings));
}

/** One picture, of which the user takes a part. */
export async function openCropper({ quality = 1 }: CropOptions): Promise<PickedFile[]> {
	return mediaOf(await launchImageLibraryAsync({ mediaTypes: 'images', allowsEditing: true, quality }));
}

/** The system copies what has been chosen, which takes long for a film: the user is back before there is an answer. */
export async function openPicker(place: string, onReturn: () => void): Promise<PickedFile[]> {
	const stopFollowing = onAppStateChange(state => state === 'active' && onReturn());
	try {
		return await pickFor(place, () =>
			launchImageLibraryAsync({
				mediaTypes: ['images', 'videos'],
				allowsMultipleSelection: true,
				videoExportPreset: VideoExportPreset.Passthrough,
				quality: 1
			})
		);
	} finally {
		stopFollowing();
	}
}

export async function pickDocument(): Promise<PickedFile[]> {
	const { assets } = await getDocumentAsync({ copyToCacheDirectory: false });
	return (assets ?? []).map(({ uri, name, mimeType, size }) => ({ path: uri, filename: name, mime: mimeType, size }));
}

const PLACE_KEY = 'pickingFor';

/** Remembers the place for as long as the user chooses: short of memory, the system may end the app meanwhile. */
async function pickFor(place = '', pick: () => Promise<ImagePickerResult>): Promise<PickedFile[]> {
	await setItem(PLACE_KEY, place);
	try {
		return await mediaOf(await pick());
	} finally {
		await removeItem(PLACE_KEY);
	}
}

/** What the user has taken or chosen for this place while the system had ended the app. */
export async function takeLateFiles(place: string): Promise<PickedFile[]> {
	if ((await getItem(PLACE_KEY)) !== place) return [];
	await removeItem(PLACE_KEY);
	const late = await getPendingResultAsync();
	return late && 'assets' in late ? mediaOf(late) : [];
}

const mediaOf = ({ assets }: ImagePickerResult): Promise<PickedFile[]> =>
	Promise.all(
		(assets ?? []).map(async ({ uri, fileName, mimeType, fileSize, width, height }) => ({
			path: await rename(uri, fileName),
			filename: fileName ?? undefined,
			mime: mimeType,
			size: fileSize,
			width,
			height
		}))
	);

/** The system hands over copies with names of its own. A large video isn't copied once more only for its name. */
async function rename(uri: string, name: string | null | undefined): Promise<string> {
	if (!name || !uri.startsWith('file:')) return uri;
	const place = placeNamed(name);
	await moveFile(uri, place);
	return place;
}
