import { StyleSheet, View } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { getAttachmentKey, isQuoteAttachment } from '../attachmentKinds';
import { useAttachments } from '../messageStore';
import { AttachmentLine } from './AttachmentLine';

/** Above the text of a message: what it quotes, and plain cards. Without a list of its own it shows the message's. */
export function Quote({ attachments }: { attachments?: readonly Attachment[] }) {
	const own = useAttachments();
	const shown = (attachments ?? own)?.filter(isQuoteAttachment);
	if (!shown?.length) return null;
	return (
		<View style={styles.column}>
			{shown.map((attachment, index) => (
				<AttachmentLine key={getAttachmentKey(attachment, 'reply', index)} attachment={attachment} />
			))}
		</View>
	);
}

const styles = StyleSheet.create({ column: { gap: 4 } });
