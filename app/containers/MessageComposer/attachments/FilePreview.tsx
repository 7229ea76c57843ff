/*
 * Draws a picture from its path, and an icon for videos, other files and pictures that fail to
 * load. The surrounding box keeps the caller's size in each case.
 */
import { useState } from 'react';
import { type ImageStyle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { Picture } from '@/platform/elements/Picture';
import type { PictureProps } from '@/platform/elements/pictureTypes';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { useTheme } from '@/theme/ThemeContext';

interface FilePreviewProps extends Pick<PictureProps, 'fit'> {
	attachment: Pick<ComposerAttachment, 'path' | 'mime'>;
	style: Pick<ImageStyle, 'width' | 'height' | 'borderRadius'>;
	iconSize: number;
}

/** The picture itself, or a sign for the kind of the file. */
export function FilePreview({ attachment: { path, mime = '' }, fit, style, iconSize }: FilePreviewProps) {
	const { colors } = useTheme();
	// Holds the path that failed and not a mere flag: when another path arrives the comparison no
	// longer matches, and the new picture is tried without any reset.
	const [undrawable, setUndrawable] = useState<string>();
	const isPicture = mime.startsWith('image/') && path !== undrawable;
	const box: StyleProp<ViewStyle> = [
		styles.box,
		style as ViewStyle,
		{ backgroundColor: colors.surfaceNeutral, borderColor: colors.strokeLight }
	];
	// A missing type counts as '' and ends at the general file icon, as does an image that failed.
	return (
		<View style={box}>
			{isPicture ? (
				<Picture uri={path} fit={fit} onError={() => setUndrawable(path)} style={styles.picture} />
			) : (
				<CustomIcon name={mime.startsWith('video/') ? 'video' : 'attach'} size={iconSize} />
			)}
		</View>
	);
}

const styles = StyleSheet.create({
	picture: { width: '100%', height: '100%' },
	box: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, overflow: 'hidden' }
});
