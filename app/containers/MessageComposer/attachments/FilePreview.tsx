import { type ImageStyle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { SmallPicture } from '@/platform/elements/SmallPicture';
import { useLocalSource } from '@/platform/files/localSource';
import { useTheme } from '@/theme/ThemeContext';
import type { ComposerAttachment } from '../composerStore';

interface FilePreviewProps {
	attachment: Pick<ComposerAttachment, 'path' | 'mime'>;
	style: Pick<ImageStyle, 'width' | 'height' | 'borderRadius'>;
	iconSize: number;
}

/** The picture itself, or a sign for the kind of the file. */
export function FilePreview({ attachment: { path, mime = '' }, style, iconSize }: FilePreviewProps) {
	const { colors } = useTheme();
	const isPicture = mime.startsWith('image/');
	const source = useLocalSource(isPicture ? path : undefined);
	const box: StyleProp<ViewStyle> = [
		styles.box,
		style as ViewStyle,
		{ backgroundColor: colors.surfaceNeutral, borderColor: colors.strokeLight }
	];
	return (
		<View style={box}>
			{isPicture ? (
				source && <SmallPicture uri={source} style={{ ...style, width: '100%', height: '100%' }} />
			) : (
				<CustomIcon name={mime.startsWith('video/') ? 'video' : 'attach'} size={iconSize} />
			)}
		</View>
	);
}

const styles = StyleSheet.create({
	box: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, overflow: 'hidden' }
});
