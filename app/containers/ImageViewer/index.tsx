/*
 * Shows one picture in a box of given size, where it can be enlarged, moved and swiped away.
 * useZoom supplies a gesture for the fingers, the same moves as plain functions for useZoomInput,
 * and the style that moves the picture. The outer frame stays still and cuts off what grows beyond
 * it. A moving picture lies in a Touch that stops and starts it, a still one in a plain view that
 * can take the focus.
 */
import { type Ref, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { Touch } from '@/containers/Touch';
import { useUserPreferences } from '@/database/useUserPreferences';
import i18n from '@/i18n';
import { AUTOPLAY_GIFS_PREFERENCES_KEY } from '@/lib/storageKeys';
import { Picture } from '@/platform/elements/Picture';
import type { PictureProps } from '@/platform/elements/pictureTypes';
import { useZoomInput } from '@/platform/input/zoomInput';
import { useTheme } from '@/theme/ThemeContext';
import { type Side, useZoom } from './useZoom';

interface ImageViewerProps extends Pick<PictureProps, 'onLoad' | 'onError'> {
	uri?: string;
	width: number;
	height: number;
	altText?: string;
	/** It moves, and a press stops it. */
	isAnimated?: boolean;
	/** Asks for the picture at that side. */
	onSwipe?: (side: Side) => void;
	/** What takes the focus. */
	ref?: Ref<View>;
}

/** One picture, as large as its box allows, to be looked at closely. */
export function ImageViewer({
	uri = '',
	width,
	height,
	altText,
	isAnimated = false,
	onSwipe,
	ref,
	...events
}: ImageViewerProps) {
	const { colors } = useTheme();
	const [autoplay] = useUserPreferences(AUTOPLAY_GIFS_PREFERENCES_KEY, true);
	// The preference only sets the start. A press changes this viewer alone and isn't written
	// back.
	const [isPlaying, setPlaying] = useState(autoplay);
	const { gesture, input, pictureStyle } = useZoom(width, height, onSwipe);
	const box = useRef<View>(null);
	useZoomInput(box, input);
	// `||` and not `??`, so that a description of nothing but spaces, empty once trimmed, gets the
	// fallback too.
	const label = altText?.trim() || i18n.t('A11y_image_no_description');

	// Both branches below draw this same element. A still picture has `autoplay` on at all times,
	// a moving one only while `isPlaying`.
	const picture = (
		<Animated.View style={[StyleSheet.absoluteFill, pictureStyle]}>
			<Picture uri={uri} fit='contain' autoplay={!isAnimated || isPlaying} {...events} style={styles.picture} />
		</Animated.View>
	);
	// The gesture belongs to the box and not to the layer that is transformed, so a tap's position
	// counts from the edge of the box at any zoom.
	return (
		<View style={[styles.frame, { width, height, backgroundColor: colors.surfaceNeutral }]}>
			<GestureDetector gesture={gesture}>
				<View ref={box} style={StyleSheet.absoluteFill}>
					{isAnimated ? (
						<Touch
							ref={ref}
							accessibilityLabel={label}
							accessibilityHint={i18n.t('A11y_image_viewer_gif_hint')}
							onPress={() => setPlaying(!isPlaying)}
							style={{ width, height }}
						>
							{picture}
						</Touch>
					) : (
						<View
							ref={ref}
							accessible
							accessibilityRole='image'
							accessibilityLabel={label}
							tabIndex={0}
							style={StyleSheet.absoluteFill}
						>
							{picture}
						</View>
					)}
				</View>
			</GestureDetector>
		</View>
	);
}

const styles = StyleSheet.create({
	frame: { overflow: 'hidden' },
	picture: { width: '100%', height: '100%' }
});
