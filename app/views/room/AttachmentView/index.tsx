import { useIsFocused } from '@react-navigation/native';
import { type RefObject, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { ImageViewer } from '@/containers/ImageViewer';
import { AltTextLabel } from '@/containers/message/components/image/AltTextLabel';
import { useAltTextSupported } from '@/containers/room/useAltTextSupported';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import type { Attachment } from '@/database/models/values';
import { showErrorAlert } from '@/helpers/alerts';
import { formatAttachmentUrl } from '@/helpers/attachmentUrl';
import i18n from '@/i18n';
import { encodeAddress } from '@/lib/addresses';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { VideoPlayer } from '@/platform/elements/VideoPlayer';
import { getFocus, holdFocus } from '@/platform/input/pageFocus';
import { useWorkspace } from '@/server/useWorkspace';
import { useTheme } from '@/theme/ThemeContext';
import { getAttachmentTitle, useAttachmentHeader } from './useAttachmentHeader';

/** One picture or one video of a message, over the whole window. */
export function AttachmentView() {
	const { attachment } = useAppRoute<'AttachmentView'>().params;
	const { colors } = useTheme();
	const [isLoaded, setLoaded] = useState(false);
	const isSaving = useAttachmentHeader(attachment);
	const isAltTextSupported = useAltTextSupported();
	const { image_url, description, altText } = attachment;
	const shownText = isAltTextSupported && image_url ? description || altText : undefined;
	const content = { attachment, onLoad: () => setLoaded(true) };

	return (
		<SafeAreaContainer style={{ backgroundColor: colors.surfaceRoom }}>
			{image_url && <Photo {...content} altText={shownText} />}
			{!image_url && attachment.video_url && <Film {...content} />}
			{!!shownText && (
				<View style={styles.altText}>
					<AltTextLabel altText={shownText} testID='attachment-view-alt-text-label' />
				</View>
			)}
			{(!isLoaded || isSaving) && <VQActivityIndicator absolute size='large' />}
		</SafeAreaContainer>
	);
}

interface ContentProps {
	attachment: Attachment;
	onLoad: () => void;
}

function Photo({ attachment, altText, onLoad }: ContentProps & { altText?: string }) {
	const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
	const frame = useRef<View>(null);
	const picture = useRef<View>(null);
	const uri = useAddress(attachment.title_link || attachment.image_url);
	useFocusHere(frame, picture);
	return (
		<View ref={frame} style={styles.fill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
			<ImageViewer
				ref={picture}
				uri={uri}
				width={width}
				height={height}
				altText={altText}
				isAnimated={attachment.image_type === 'image/gif' || /\.gif(\?|$)/i.test(uri)}
				onLoad={onLoad}
				onError={onLoad}
			/>
		</View>
	);
}

function Film({ attachment, onLoad }: ContentProps) {
	const navigation = useAppNavigation();
	const frame = useRef<View>(null);
	const video = useRef<unknown>(null);
	const uri = useAddress(attachment.title_link || attachment.video_url);
	useFocusHere(frame, video);

	function leave(): void {
		navigation.goBack();
		showErrorAlert(i18n.t('Error_play_video'));
	}
	return (
		<View ref={frame} style={styles.fill}>
			<VideoPlayer
				ref={video}
				uri={uri}
				label={getAttachmentTitle(attachment)}
				isCovered={!useIsFocused()}
				onLoad={onLoad}
				onError={leave}
				style={styles.video}
			/>
		</View>
	);
}

/** A copy on the device is known by its exact address. */
function useAddress(address = ''): string {
	const { user, server } = useWorkspace();
	const url = formatAttachmentUrl(address, user.id ?? '', user.token ?? '', server);
	return url.startsWith('file://') ? url : encodeAddress(url);
}

/** The message that has opened the screen gets the focus back. */
function useFocusHere(frame: RefObject<unknown>, content: RefObject<unknown>): void {
	const [before] = useState(getFocus);
	useEffect(() => holdFocus(frame.current, content.current, before), [frame, content, before]);
}

const styles = StyleSheet.create({
	fill: { flex: 1 },
	video: { width: '100%', height: '100%' },
	altText: { position: 'absolute', bottom: 20, start: 0, end: 0 }
});
