/*
 * Shows the selected attachment as large as the layout allows. The outer view measures itself and
 * passes its size down, and Preview chooses between a video player, an image viewer and a plain
 * card with name and size. The card also serves for files that can't be uploaded and for images
 * that fail to draw.
 */
import prettyBytes from 'pretty-bytes';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { ImageViewer } from '@/containers/ImageViewer';
import i18n from '@/i18n';
import { VideoPlayer } from '@/platform/elements/VideoPlayer';
import type { ComposerAttachment } from '@/services/messages/sending/begun';
import { useIsLocked } from '@/services/session/localAuthentication';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** A closer look at one file, in the room that the composer leaves. */
export function SharePreview({ item }: { item?: ComposerAttachment }) {
	// Zero by zero until the first layout, so an image viewer may be rendered once with no size.
	const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
	return (
		<View style={styles.fill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
			{item && <Preview item={item} width={width} height={height} />}
		</View>
	);
}

function Preview({ item, width, height }: { item: ComposerAttachment; width: number; height: number }) {
	const { canUpload, error, filename = '', mime = '', path, size = 0, altText } = item;
	const isLocked = useIsLocked();
	// Holds the path that failed and not a mere flag, so another path gets its own attempt.
	const [undrawable, setUndrawable] = useState<string>();
	// Comes before the checks of the type: a video that is refused shows the reason and its size
	// and is never played.
	if (!canUpload) {
		return <FileCard iconName='warning' danger title={error && i18n.t(error)} description={sizeOf(size)} />;
	}
	if (mime.startsWith('video/'))
		return <VideoPlayer uri={path} label={filename} isCovered={isLocked} style={styles.video} />;
	// A missing mime counts as '', which matches neither video nor image and so ends up at this
	// card.
	if (!mime.startsWith('image/') || path === undrawable) {
		return <FileCard iconName='attach' title={filename} description={sizeOf(size)} />;
	}
	const isAnimated = mime === 'image/gif';
	return (
		<ImageViewer
			uri={path}
			width={width}
			height={height}
			altText={altText || filename}
			isAnimated={isAnimated}
			onError={() => setUndrawable(path)}
		/>
	);
}

/**
 * Counts in thousands and writes the number for the app's language: 1500 gives '1.5 kB' in
 * English. A file without a size reaches this as 0 and reads '0 B'.
 */
const sizeOf = (bytes: number): string => prettyBytes(bytes, { locale: i18n.locale });

interface FileCardProps {
	iconName: IconName;
	title?: string;
	description: string;
	danger?: boolean;
}

function FileCard({ iconName, title, description, danger = false }: FileCardProps) {
	const { colors } = useTheme();
	return (
		<ScrollView style={{ backgroundColor: colors.surfaceNeutral }} contentContainerStyle={styles.card}>
			<CustomIcon name={iconName} size={56} color={danger ? colors.fontDanger : colors.badgeBackgroundLevel2} />
			<Text style={[styles.title, { color: colors.fontDefault }]}>{title}</Text>
			<Text style={[styles.description, { color: colors.fontDefault }]}>{description}</Text>
		</ScrollView>
	);
}

/**
 * In card, flexGrow fills the scroll view so that short content is centred, yet lets long content
 * grow past it and scroll.
 */
const styles = StyleSheet.create({
	fill: { flex: 1, minHeight: 0 },
	video: { width: '100%', height: '100%' },
	card: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
	title: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter, fontSize: 16, marginHorizontal: 10 },
	description: { ...sharedStyles.textRegular, fontSize: 14 }
});
