import { pickedFile } from './pickedFile.web';
import type { CameraOptions, PickedFile } from './pickerTypes';

export async function openCamera(options: CameraOptions): Promise<PickedFile[]> {
	// Few open it, and it is a screen of its own.
	const { takeWithCamera } = await import('./camera/cameraWindow.web');
	const file = await takeWithCamera(options);
	return file ? [await pickedFile(file)] : [];
}

export const openPicker = (): Promise<PickedFile[]> => choose({ accept: 'image/*,video/*', multiple: true });

export const pickDocument = (): Promise<PickedFile[]> => choose({});

async function choose(options: { accept?: string; multiple?: boolean }): Promise<PickedFile[]> {
	const input = Object.assign(document.createElement('input'), { type: 'file', hidden: true, ...options });
	// One that stands nowhere in the page may be cleared away before the user has chosen.
	document.body.append(input);
	const files = await new Promise<File[]>(resolve => {
		input.onchange = () => resolve([...(input.files ?? [])]);
		input.oncancel = () => resolve([]);
		input.click();
	});
	input.remove();
	return Promise.all(files.map(pickedFile));
}
