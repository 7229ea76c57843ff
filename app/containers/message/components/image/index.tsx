import { StyleSheet, View } from 'react-native';
import { Markdown } from '@/containers/markdown';
import { useMessageUser } from '@/containers/room/roomStore';
import type { Attachment, Person } from '@/database/models/values';
import i18n from '@/i18n';
import { useInRow } from '../../messageStore';
import styles from '../../styles';
import { useMediaAutoDownload } from '../../useMediaAutoDownload';
import { MessageActionTouchable } from '../MessageActionTouchable';
import { WidthAwareView } from '../WidthAwareView';
import { AltTextLabel } from './AltTextLabel';
import { MessageImage } from './MessageImage';

interface ImageContainerProps {
	file: Attachment;
	/** Opens the picture over the whole screen. */
	showAttachment?: (attachment: Attachment) => void;
	author?: Person | null;
	/** What is written to the picture. */
	msg?: string;
	imagePreview?: string;
	imageType?: string;
}

/**
 * A picture in a message. Newer workspaces take the text written to it for what the picture shows, and it stands behind a
 * badge; otherwise it stands above the picture.
 */
export function ImageContainer({ file, showAttachment, author, msg, imagePreview, imageType }: ImageContainerProps) {
	const username = useMessageUser()?.username;
	const isAltTextSupported = useInRow((_, room) => room.isAltTextSupported);
	const { status, url, onPress, isEncrypted } = useMediaAutoDownload({ file, author, showAttachment });
	const altText = file.altText || (isAltTextSupported ? msg : undefined);
	return (
		<WidthAwareView>
			{!isAltTextSupported && !!msg && (
				<View style={ownStyles.text}>
					<Markdown msg={msg} username={username} />
				</View>
			)}
			<View style={ownStyles.picture}>
				<MessageActionTouchable
					accessibilityLabel={altText?.trim() || i18n.t('A11y_image_no_description')}
					accessibilityRole='imagebutton'
					onPress={onPress}
					style={styles.imageContainer}
				>
					<MessageImage
						uri={url}
						status={status}
						encrypted={isEncrypted}
						imagePreview={imagePreview}
						imageType={imageType}
						dimensions={file.image_dimensions}
					/>
				</MessageActionTouchable>
				{isAltTextSupported && <AltTextLabel altText={altText} />}
			</View>
		</WidthAwareView>
	);
}

const ownStyles = StyleSheet.create({
	text: { marginBottom: 4 },
	/** No wider than the picture, so that what lies in its corners stays there. */
	picture: { alignSelf: 'flex-start' }
});
