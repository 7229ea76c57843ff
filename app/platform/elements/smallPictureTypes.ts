import type { ImageStyle } from 'react-native';

export interface SmallPictureProps {
	uri?: string;
	/** Asked for where they can be sent with a picture, which no browser does. */
	headers?: () => Record<string, string> | undefined;
	style: Pick<ImageStyle, 'width' | 'height' | 'borderRadius'>;
}
