/*
 * Sums up an attachment in one row: an icon, the name of its author if it has one, and a markdown
 * preview. The preview tries the attachment's own text, then a summary in the translation
 * language, and last a sentence saying that the message's author sent something.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { MarkdownPreview } from '@/containers/markdown';
import type { Attachment } from '@/database/models/values';
import { getPreviewMessageFromAttachment } from '@/helpers/messageText';
import i18n from '@/i18n';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageAuthor } from '../messageStore';
import { useTranslateLanguage } from '../useMessageText';

/** Tells in one line what is attached to a message. */
export function AttachmentLine({ attachment }: { attachment: Attachment }) {
	const { colors } = useTheme();
	const { u } = useMessageAuthor();
	const language = useTranslateLanguage();
	// The user here is the author of the message, who may differ from attachment.author_name, as
	// when somebody quotes another person.
	const sent = i18n.t('User_sent_an_attachment', { user: u?.username });
	const summary = attachment.text || getPreviewMessageFromAttachment(attachment, language);
	return (
		<View style={[styles.line, { borderStartColor: colors.strokeLight }]}>
			<CustomIcon name={attachment.message_link ? 'quote' : 'attach'} size={16} color={colors.fontSecondaryInfo} />
			{attachment.author_name && (
				<Text style={[styles.author, { color: colors.fontSecondaryInfo }]} numberOfLines={1}>
					{beginningOf(attachment.author_name, LONGEST_LINE)}
				</Text>
			)}
			<MarkdownPreview msg={summary || sent} style={styles.text} />
		</View>
	);
}

/**
 * Without flexShrink a long preview would keep its full width and run out of the row, since React
 * Native doesn't shrink children by default.
 */
const styles = StyleSheet.create({
	line: { flexDirection: 'row', alignItems: 'center', gap: 6, borderStartWidth: 2, paddingStart: 8 },
	author: { ...sharedStyles.textSemibold, fontSize: 14 },
	text: { flexShrink: 1, fontSize: 14 }
});
