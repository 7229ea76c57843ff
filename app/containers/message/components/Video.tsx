/*
 * Shows a video in a message as a placeholder to press, with its text above. The download hook
 * supplies the state, the file and the press handler; the state picks the icon and the spoken
 * label. Thumbnail draws the icon or the spinner, and the word for cancelling while the file is
 * loading.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Markdown } from '@/containers/markdown';
import { useMessageUser } from '@/containers/room/roomStore';
import type { Attachment, Person } from '@/database/models/values';
import { shownFileName } from '@/helpers/fileNames';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { canPlayVideo } from '@/platform/files/playable';
import { saveMedia } from '@/services/media/saveMedia';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import styles from '../styles';
import { type DownloadStatus, useMediaAutoDownload } from '../useMediaAutoDownload';
import { MessageActionTouchable } from './MessageActionTouchable';
import { OverlayComponent } from './OverlayComponent';

interface VideoProps {
	file: Attachment;
	/** Opens the video over the whole screen. */
	showAttachment?: (attachment: Attachment) => void;
	author?: Person | null;
	/** What is written to the video. */
	msg?: string;
}

/** A video in a message. What this device can't play goes to the gallery, where other apps find it. */
export function Video({ file, showAttachment, author, msg }: VideoProps) {
	const { colors } = useTheme();
	const username = useMessageUser()?.username;
	const { status, onPress, currentFile, isEncrypted } = useMediaAutoDownload({ file, author, showAttachment });
	// Taken from the hook's file and not from the prop, as is the file that gets saved below.
	const { video_type, title } = currentFile;
	// A video without a type counts as playable, so its press goes to the hook. Only a type that
	// is known and can't be played leads to saveMedia.
	const isPlayable = !video_type || canPlayVideo(video_type);
	// The title and the download note are passed only where they apply; otherwise that part is a
	// falsy value.
	const label = joinTexts(
		'details',
		i18n.t('Video'),
		title && shownFileName(title),
		status === 'to-download' && i18n.t('To_download')
	);
	return (
		<View style={ownStyles.column}>
			{!!msg && <Markdown msg={msg} username={username} />}
			<MessageActionTouchable
				accessibilityLabel={label}
				aria-busy={status === 'loading'}
				onPress={isPlayable ? onPress : () => saveMedia(currentFile)}
				style={[styles.image, ownStyles.area, { borderColor: colors.strokeLight }]}
			>
				<Thumbnail status={status} encrypted={isEncrypted} />
			</MessageActionTouchable>
		</View>
	);
}

interface ThumbnailProps {
	status: DownloadStatus;
	encrypted: boolean;
}

/** What a press does, or that the video is on its way. */
export function Thumbnail({ status, encrypted }: ThumbnailProps) {
	const isLoading = status === 'loading';
	// The lock or the play sign appears only once the file is downloaded. Before that the arrow is
	// shown, for encrypted videos too, and during loading the spinner replaces the icon.
	const icon = encrypted ? 'encrypted' : 'play-filled';
	// The word comes after the overlay, so it is painted on top of it.
	return (
		<>
			<OverlayComponent
				style={StyleSheet.absoluteFill}
				loading={isLoading}
				iconName={status === 'downloaded' ? icon : 'arrow-down-circle'}
			/>
			{isLoading && <CancelIndicator />}
		</>
	);
}

/**
 * Only a text, with no press of its own: in Video the press lands on the area around it.
 */
export function CancelIndicator() {
	const { colors } = useTheme();
	return <Text style={[ownStyles.cancel, { color: colors.fontSecondaryInfo }]}>{i18n.t('Cancel')}</Text>;
}

/**
 * `end` puts the word at the right, or at the left where the layout runs from right to left.
 */
const ownStyles = StyleSheet.create({
	column: { gap: 4 },
	area: { borderWidth: 1 },
	cancel: { ...sharedStyles.textRegular, position: 'absolute', top: 8, end: 8, fontSize: 12 }
});
