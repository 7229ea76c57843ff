import { memo } from 'react';
import { Image, type ImageStyle, type StyleProp } from 'react-native';
import { usePictureSource } from '@/platform/elements/pictureSource';
import type { CustomEmoji } from '@/store/types';
import { useAppSelector } from '@/store/useAppSelector';

interface CustomEmojiImageProps {
	emoji: CustomEmoji;
	style?: StyleProp<ImageStyle>;
}

/**
 * An emoji of the workspace's own. It keeps its first picture whatever its parent passes later, so that a redrawn list
 * loads none again: another emoji in the same place needs another `key`.
 */
export const CustomEmojiImage = memo(
	({ emoji: { name, extension }, style }: CustomEmojiImageProps) => {
		const server = useAppSelector(state => state.server.server);
		const uri = usePictureSource(`${server}/emoji-custom/${encodeURIComponent(name)}.${extension}`);
		return <Image source={{ uri }} style={style} resizeMode='contain' accessibilityLabel={`:${name}:`} />;
	},
	() => true
);
CustomEmojiImage.displayName = 'CustomEmojiImage';
