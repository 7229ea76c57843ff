import { StyleSheet, View } from 'react-native';
import type { Attachment } from '@/database/models/values';
import { getMessageFromAttachment } from '@/helpers/messageText';
import { getAttachmentKey, isQuoteAttachment } from '../attachmentKinds';
import { useAttachments } from '../messageStore';
import { useTranslateLanguage } from '../useMessageText';
import { Reply } from './cards/Reply';

/** Above the text of a message: what it quotes, and plain cards. Without a list of its own it shows the message's. */
export function Quote({ attachments }: { attachments?: readonly Attachment[] }) {
	const own = useAttachments();
	const shown = (attachments ?? own)?.filter(isQuoteAttachment);
	return shown?.length ? <Column attachments={shown} /> : null;
}

function Column({ attachments }: { attachments: readonly Attachment[] }) {
	const language = useTranslateLanguage();
	return (
		<View style={styles.column}>
			{attachments.map((attachment, index) => (
				<Reply
					key={getAttachmentKey(attachment, 'reply', index)}
					attachment={attachment}
					msg={getMessageFromAttachment(attachment, language)}
				/>
			))}
		</View>
	);
}

const styles = StyleSheet.create({ column: { gap: 4 } });
