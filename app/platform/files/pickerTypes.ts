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
	/** For where the app draws the camera itself. */
	readonly texts: CameraTexts;
}

export interface CameraTexts {
	readonly take: string;
	readonly stop: string;
	readonly switchCamera: string;
	readonly choose: string;
	readonly cancel: string;
	/** What a screen reader calls the frame around the part that stays. */
	readonly crop: string;
}

export interface FileDropAreaProps {
	onFiles(files: readonly PickedFile[]): void;
	/** Of the frame that shows where the files would go. */
	readonly color: string;
}
