import type { ImageStyle } from 'react-native';

export interface SmallPictureProps {
	uri?: string;
	/** Asked for where they can be sent with a picture, which no browser does. */
	headers?: () => Record<string, string> | undefined;
	/**
	 * For what comes from elsewhere than the workspace in use: it isn't shown where a browser can't find out first that it is
	 * harmless.
	 */
	mustBeRead?: boolean;
	style: Pick<ImageStyle, 'width' | 'height' | 'borderRadius'>;
}
