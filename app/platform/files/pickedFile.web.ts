import mime from 'mime';
import { isDrawing } from '../elements/readPicture.web';
import { addFile } from './files.web';
import type { PickedFile } from './pickerTypes';

/** Takes over a file of the page, whichever way it came. */
export async function pickedFile(file: File): Promise<PickedFile> {
	// The browser leaves out the type where it knows none for the name.
	const type = file.type || mime.getType(file.name) || undefined;
	return {
		path: addFile(file, file.name),
		filename: file.name,
		mime: type,
		size: file.size,
		...(await measure(file, type))
	};
}

/** Nothing for what is no picture or video, or one that this browser can't show. */
async function measure(file: File, type = ''): Promise<{ width?: number; height?: number }> {
	const isVideo = type.startsWith('video/');
	if (!isVideo && (!type.startsWith('image/') || isDrawing({ type }))) return {};
	const address = URL.createObjectURL(file);
	try {
		return await (isVideo ? measureVideo(address) : measurePicture(address));
	} catch {
		return {};
	} finally {
		URL.revokeObjectURL(address);
	}
}

function measurePicture(address: string): Promise<{ width: number; height: number }> {
	const picture = new Image();
	return new Promise((resolve, reject) => {
		picture.onload = () => resolve({ width: picture.naturalWidth, height: picture.naturalHeight });
		picture.onerror = reject;
		picture.src = address;
	});
}

function measureVideo(address: string): Promise<{ width: number; height: number }> {
	const video = document.createElement('video');
	return new Promise((resolve, reject) => {
		video.onloadedmetadata = () => resolve({ width: video.videoWidth, height: video.videoHeight });
		video.onerror = reject;
		video.preload = 'metadata';
		video.src = address;
	});
}
