import { Image } from 'expo-image';
import type { PictureProps } from './pictureTypes';

/** A picture that somebody has sent. Its place has a size of its own. What it shows, its surroundings tell. */
export function Picture({ uri, fit = 'cover', autoplay = true, onLoad, onError, style }: PictureProps) {
	return (
		<Image
			// The view looks at this property only when the picture comes.
			key={String(autoplay)}
			source={uri}
			contentFit={fit}
			autoplay={autoplay}
			onLoad={onLoad && (({ source }) => onLoad(source))}
			onError={onError}
			style={style}
			accessible={false}
		/>
	);
}
