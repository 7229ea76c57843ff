import { useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useUserPreferences } from '@/database/useUserPreferences';
import { AUTOPLAY_GIFS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { Picture } from '@/platform/elements/Picture';
import { useTheme } from '@/theme/ThemeContext';

interface Size {
	readonly width: number;
	readonly height: number;
}

/** Of pictures that have been shown, so that their rows come back at their full height. */
const sizes = new Map<string, Size>();
const MOST_SIZES = 1000;

export const isKnownPicture = (address: string): boolean => sizes.has(address);

interface UrlImageProps {
	image: string;
	/** A text stands below, and both are framed together. */
	hasContent: boolean;
}

/** As wide as the picture is, or as there is room, and never higher than that room is wide. */
export function UrlImage({ image, hasContent }: UrlImageProps) {
	const { colors } = useTheme();
	const [autoplay] = useUserPreferences(AUTOPLAY_GIFS_PREFERENCES_KEY, true);
	const [size, setSize] = useState(sizes.get(image));
	const [hasFailed, setFailed] = useState(false);
	if (hasFailed) return null;

	const remember = ({ width, height }: Size) => {
		// A drawing may have none.
		if (!(width && height)) return setFailed(true);
		if (sizes.size >= MOST_SIZES) sizes.clear();
		sizes.set(image, { width, height });
		setSize({ width, height });
	};
	const frame = !hasContent && [styles.frame, { borderColor: colors.strokeLight }];
	return (
		<View style={size ? placeOf(size) : [styles.loading, { backgroundColor: colors.surfaceNeutral }]}>
			<Picture
				uri={image}
				autoplay={autoplay}
				fit='scale-down'
				onLoad={remember}
				onError={() => setFailed(true)}
				style={[styles.picture, size && widthOf(size), frame]}
			/>
		</View>
	);
}

/** In points. Smaller pictures stand in the middle of such a square. */
const SMALLEST = 64;

/** Said in proportions, so that nothing has to be measured first. */
function placeOf({ width, height }: Size): ViewStyle {
	if (height > width) return { width: '100%', aspectRatio: 1, maxHeight: Math.max(height, SMALLEST) };
	return { ...widthOf({ width, height }), aspectRatio: width / height, minHeight: SMALLEST };
}

const widthOf = ({ width }: Size) => ({ width: Math.max(width, SMALLEST), maxWidth: '100%' }) as const;

const styles = StyleSheet.create({
	loading: { width: '100%', height: 150 },
	picture: { width: '100%', height: '100%', boxSizing: 'border-box' },
	frame: { borderWidth: 1, borderStyle: 'solid', borderRadius: 4 }
});
