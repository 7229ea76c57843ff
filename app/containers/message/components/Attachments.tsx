import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { MarkdownPreview } from '@/containers/markdown';
import { useAutoTranslate } from '@/containers/room/roomStore';
import type { Attachment } from '@/database/models/values';
import { getPreviewMessageFromAttachment } from '@/helpers/messageText';
import i18n from '@/i18n';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useAttachments, useMessageAuthor } from '../messageStore';

/** Tells what is attached to a message, a line each. */
export function Attachments() {
	const attachments = useAttachments();
	return attachments?.length ? <Lines attachments={attachments} /> : null;
}

function Lines({ attachments }: { attachments: readonly Attachment[] }) {
	const { colors } = useTheme();
	const { u } = useMessageAuthor();
	const { autoTranslateLanguage } = useAutoTranslate();
	const sent = i18n.t('User_sent_an_attachment', { user: u?.username });
	return attachments.map((attachment, index) => (
		// biome-ignore lint/suspicious/noArrayIndexKey: equal attachments are allowed, and their order never changes.
		<View key={index} style={[styles.line, { borderStartColor: colors.strokeLight }]}>
			<CustomIcon name={attachment.message_link ? 'quote' : 'attach'} size={16} color={colors.fontSecondaryInfo} />
			{attachment.author_name && (
				<Text style={[styles.author, { color: colors.fontSecondaryInfo }]} numberOfLines={1}>
					{beginningOf(attachment.author_name, LONGEST_LINE)}
				</Text>
			)}
			<MarkdownPreview msg={summaryOf(attachment, autoTranslateLanguage) || sent} style={styles.text} />
		</View>
	));
}

const summaryOf = (attachment: Attachment, language?: string) =>
	attachment.text || getPreviewMessageFromAttachment(attachment, language);

const styles = StyleSheet.create({
	line: { flexDirection: 'row', alignItems: 'center', gap: 6, borderStartWidth: 2, paddingStart: 8 },
	author: { ...sharedStyles.textSemibold, fontSize: 14 },
	text: { flexShrink: 1, fontSize: 14 }
});
