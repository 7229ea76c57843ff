import { StyleSheet, View } from 'react-native';
import { useShowAttachment } from '@/containers/room/roomStore';
import type { Attachment } from '@/database/models/values';
import { getMessageFromAttachment } from '@/helpers/messageText';
import { getAttachmentKey, isContentAttachment } from '../attachmentKinds';
import { useAttachments, useInRow } from '../messageStore';
import { useTranslateLanguage } from '../useMessageText';
import { AttachmentLine } from './AttachmentLine';
import { ImageContainer } from './image';

interface AttachmentsProps {
	/** The message's own when absent. */
	attachments?: readonly Attachment[];
}

/** Below the text of a message: its media, and the cards that hold more than a text. */
export function Attachments({ attachments }: AttachmentsProps) {
	const own = useAttachments();
	const shown = (attachments ?? own)?.filter(isContentAttachment);
	return shown?.length ? <Column attachments={shown} /> : null;
}

function Column({ attachments }: Required<AttachmentsProps>) {
	const language = useTranslateLanguage();
	return (
		<View style={styles.column}>
			{attachments.map((attachment, index) => (
				<Content
					// A downloaded file changes its link, and must not begin anew then.
					key={
						attachment.image_url ? `${attachment.image_url}-${index}` : getAttachmentKey(attachment, 'content', index)
					}
					attachment={attachment}
					text={getMessageFromAttachment(attachment, language)}
				/>
			))}
		</View>
	);
}

interface ContentProps {
	attachment: Attachment;
	text?: string;
}

function Content({ attachment, text }: ContentProps) {
	const author = useInRow(({ u }) => u);
	const showAttachment = useShowAttachment();
	if (attachment.image_url) {
		return (
			<ImageContainer
				file={attachment}
				showAttachment={showAttachment}
				author={author}
				msg={text}
				imagePreview={attachment.image_preview}
				imageType={attachment.image_type}
			/>
		);
	}
	return <AttachmentLine attachment={attachment} />;
}

const styles = StyleSheet.create({ column: { gap: 4 } });
