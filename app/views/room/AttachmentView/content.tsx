/*
 * Shows the picture or the video of an attachment, filling the space it is given. Both get their
 * address from one hook, which prefers what is found on the device and otherwise uses the
 * attachment's own source. They report through `onLoad` when there is something to see, but they
 * fail differently: a picture stays on the screen, while a video closes it with an alert.
 */
import { useIsFocused } from '@react-navigation/native';
import { type Ref, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ImageViewer } from '@/containers/ImageViewer';
import type { Attachment } from '@/database/models/values';
import { showErrorAlert } from '@/helpers/alerts';
import { formatAttachmentUrl } from '@/helpers/attachmentUrl';
import i18n from '@/i18n';
import { encodeAddress } from '@/lib/addresses/addresses';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useAnswer } from '@/lib/react/useAnswer';
import { VideoPlayer } from '@/platform/elements/VideoPlayer';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useWorkspace } from '@/server/useWorkspace';
import { findMedia, sourceOfMedia } from '@/services/media/persistMessage';
import { useIsLocked } from '@/services/session/localAuthentication';
import { getAttachmentTitle } from './useAttachmentHeader';

interface ContentProps {
	attachment: Attachment;
	/** Also when it can't be shown: there is nothing more to wait for. */
	onLoad: () => void;
	ref: Ref<View>;
}

interface PhotoProps extends ContentProps {
	altText?: string;
	showPrevious?: () => void;
	showNext?: () => void;
}

/**
 * A swipe to the left means the previous picture where text runs from left to right, and the next
 * one where it runs the other way. Without a neighbour on that side nothing happens.
 */
export function Photo({ attachment, altText, showPrevious, showNext, onLoad, ref }: PhotoProps) {
	// The viewer needs its size in numbers, which are known after the first layout. Until then
	// both are 0.
	const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
	const uri = useAddress(attachment);
	return (
		<View style={styles.fill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
			<ImageViewer
				ref={ref}
				uri={uri}
				width={width}
				height={height}
				altText={altText}
				isAnimated={attachment.image_type === 'image/gif' || /\.gif(\?|$)/i.test(uri)}
				onSwipe={side => ((side === 'left') !== isLayoutRTL() ? showPrevious : showNext)?.()}
				onLoad={onLoad}
				onError={onLoad}
			/>
		</View>
	);
}

export function Film({ attachment, onLoad, ref }: ContentProps) {
	const navigation = useAppNavigation();
	const uri = useAddress(attachment);
	// Another screen on top or the app's lock covers the video, and the player is told of either.
	const isInFront = useIsFocused();
	const isLocked = useIsLocked();

	// The screen is left before the alert appears, and `onLoad` isn't called, as no spinner
	// remains to be stopped.
	function leave(): void {
		navigation.goBack();
		showErrorAlert(i18n.t('Error_play_video'));
	}
	return (
		<VideoPlayer
			playsAtOnce
			ref={ref as Ref<unknown>}
			uri={uri}
			label={getAttachmentTitle(attachment)}
			isCovered={!isInFront || isLocked}
			onLoad={onLoad}
			onError={leave}
			style={styles.video}
		/>
	);
}

/** A copy on the device is known by its exact address. */
function useAddress(attachment: Attachment): string {
	const { user, server } = useWorkspace();
	// Until the lookup answers, or when it finds nothing, the attachment's own source is used. The
	// address can therefore change while the screen is open.
	const source = useAnswer(() => findMedia(attachment), [attachment]) ?? sourceOfMedia(attachment);
	const url = formatAttachmentUrl(source, user.id ?? '', user.token ?? '', server);
	return url.startsWith('file://') ? url : encodeAddress(url);
}

const styles = StyleSheet.create({
	fill: { flex: 1 },
	video: { width: '100%', height: '100%' }
});
