/** The ways to a file: the camera, the library of photos and videos, and all other files. Empty when the user gives up. */
import { getDocumentAsync } from 'expo-document-picker';
import {
	CameraType,
	type ImagePickerResult,
	launchCameraAsync,
	launchImageLibraryAsync,
	requestCameraPermissionsAsync,
	VideoExportPreset
} from 'expo-image-picker';
import type { CameraOptions, CropOptions, PickedFile } from './pickerTypes';

export async function openCamera(options: CameraOptions): Promise<PickedFile[]> {
	const { mediaType, cropping = false, quality = 1, isFront = false } = options;
	const { granted } = await requestCameraPermissionsAsync();
	if (!granted) throw new Error('The camera may not be used');
	const isVideo = mediaType === 'video';
	const mediaTypes = isVideo ? 'videos' : 'images';
	const cameraType = isFront ? CameraType.front : CameraType.back;
	return mediaOf(await launchCameraAsync({ mediaTypes, allowsEditing: cropping && !isVideo, quality, cameraType }));
}

/** One picture, of which the user takes a part. */
export async function openCropper({ quality = 1 }: CropOptions): Promise<PickedFile[]> {
	return mediaOf(await launchImageLibraryAsync({ mediaTypes: 'images', allowsEditing: true, quality }));
}

export async function openPicker(): Promise<PickedFile[]> {
	return mediaOf(
		await launchImageLibraryAsync({
			mediaTypes: ['images', 'videos'],
			allowsMultipleSelection: true,
			videoExportPreset: VideoExportPreset.Passthrough,
			quality: 1
		})
	);
}

export async function pickDocument(): Promise<PickedFile[]> {
	const { assets } = await getDocumentAsync({ copyToCacheDirectory: false });
	return (assets ?? []).map(({ uri, name, mimeType, size }) => ({ path: uri, filename: name, mime: mimeType, size }));
}

const mediaOf = ({ assets }: ImagePickerResult): PickedFile[] =>
	(assets ?? []).map(({ uri, fileName, mimeType, fileSize, width, height }) => ({
		path: uri,
		filename: fileName ?? undefined,
		mime: mimeType,
		size: fileSize,
		width,
		height
	}));
