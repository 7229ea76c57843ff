import type { ImageStyle } from 'react-native';

export interface SmallPictureProps {
	uri?: string;
	/** Browsers can't send any with a picture. */
	headers?: Record<string, string>;
	style: Pick<ImageStyle, 'width' | 'height' | 'borderRadius'>;
}
