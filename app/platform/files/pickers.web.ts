import { pickedFile } from './pickedFile.web';
import type { CameraOptions, CropOptions, PickedFile } from './pickerTypes';

export async function openCamera(options: CameraOptions): Promise<PickedFile[]> {
	// Few open it, and it is a screen of its own.
	const { takeWithCamera } = await import('./camera/cameraWindow.web');
	const file = await takeWithCamera(options);
	return file ? [await pickedFile(file)] : [];
}

export const openPicker = async (_place: string, _onReturn: () => void): Promise<PickedFile[]> =>
	takeOver(await choose({ accept: 'image/*,video/*', multiple: true }));

/** One picture, of which the user takes a part. */
export async function openCropper(options: CropOptions): Promise<PickedFile[]> {
	const [file] = await choose({ accept: 'image/*' });
	if (!file) return [];
	const { cropPicture } = await import('./camera/cameraWindow.web');
	const part = await cropPicture(file, options);
	return part ? [await pickedFile(part)] : [];
}

export const pickDocument = async (): Promise<PickedFile[]> => takeOver(await choose({}));

/** A page isn't ended while a file is chosen for it. */
export const takeLateFiles = async (_place: string): Promise<PickedFile[]> => [];

const takeOver = (files: readonly File[]) => Promise.all(files.map(pickedFile));

async function choose(options: { accept?: string; multiple?: boolean }): Promise<File[]> {
	const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true, ...options });
	// One that stands nowhere in the page may be cleared away before the user has chosen.
	document.body.append(input);
	const files = await new Promise<File[]>(resolve => {
		input.onchange = () => resolve([...(input.files ?? [])]);
		input.oncancel = () => resolve([]);
		input.click();
	});
	input.remove();
	return files;
}
