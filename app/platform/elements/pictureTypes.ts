import type { ImageStyle, StyleProp } from 'react-native';

export interface PictureSize {
	readonly width: number;
	readonly height: number;
}

export interface PictureProps {
	/** Of the web, or of a file of the app. */
	uri: string;
	/** Whether it fills its place and is cut, is seen whole, or is seen whole and never enlarged. */
	fit?: 'cover' | 'contain' | 'scale-down';
	/** Whether an animated picture moves. */
	autoplay?: boolean;
	/** With the picture's own size. */
	onLoad?(size: PictureSize): void;
	onError?(): void;
	style?: StyleProp<ImageStyle>;
}
