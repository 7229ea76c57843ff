/** A file that the user has chosen, or has just made with the camera. */
export interface PickedFile {
	readonly path: string;
	readonly filename?: string;
	readonly mime?: string;
	/** In bytes. */
	readonly size?: number;
	/** Of a picture or a video, as it is shown: a picture that lies on its side counts as upright. */
	readonly width?: number;
	readonly height?: number;
}

export interface CameraOptions {
	readonly mediaType: 'photo' | 'video';
	/** The user may cut the photo before it is taken over. */
	readonly cropping?: boolean;
	/** Of the stored photo, from 0 to 1. */
	readonly quality?: number;
	/** Begins with the camera that looks at the user. */
	readonly isFront?: boolean;
	/** For where the app draws the camera itself. */
	readonly texts: CameraTexts;
	/** Where the picture is meant to go, should it come late. */
	readonly place?: string;
}

export interface CropOptions {
	readonly quality?: number;
	readonly texts: CropTexts;
}

export interface CropTexts {
	readonly choose: string;
	readonly cancel: string;
	/** What a screen reader calls the frame around the part that stays. */
	readonly crop: string;
}

export interface CameraTexts extends CropTexts {
	readonly take: string;
	readonly stop: string;
	readonly switchCamera: string;
}

export interface FileDropAreaProps {
	onFiles(files: readonly PickedFile[]): void;
	/** Of the frame that shows where the files would go. */
	readonly color: string;
}
