/*
 * Draws a message that opened a discussion: a caption, the title, and a line with a button and a
 * date. The title is the message's shown text, so it follows translation, and is cut to a set
 * length. Pressing the button hands drid to the room's handler.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useOnDiscussionPress } from '@/containers/room/roomStore';
import { formatDateThreads } from '@/helpers/dates';
import { DISCUSSION, formatMessageCount } from '@/helpers/messageText';
import i18n from '@/i18n';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { useTheme } from '@/theme/ThemeContext';
import { useDiscussion, useMessageField } from '../messageStore';
import styles from '../styles';
import { useMessageText } from '../useMessageText';
import { MessageButton } from './buttons';

/** The message that opened a discussion leads there. */
export function Discussion() {
	const { colors } = useTheme();
	const { dcount, dlm } = useDiscussion();
	// The button needs both drid and a handler from the room. If either is absent it is left out,
	// while the date keeps its place.
	const drid = useMessageField(message => message.drid);
	const { messageText } = useMessageText();
	const onDiscussionPress = useOnDiscussionPress();
	return (
		<>
			<Text style={[styles.startedDiscussion, { color: colors.fontSecondaryInfo }]}>
				{i18n.t('Started_discussion')}
			</Text>
			<Text style={[styles.discussionText, { color: colors.fontDefault }]}>
				{beginningOf(messageText ?? '', LONGEST_TITLE)}
			</Text>
			<View style={[styles.buttonContainer, ownStyles.line]}>
				{drid && onDiscussionPress && (
					<MessageButton
						icon='discussions'
						title={formatMessageCount(dcount, DISCUSSION) ?? ''}
						onPress={() => onDiscussionPress(drid)}
					/>
				)}
				<Text style={[styles.time, { color: colors.fontSecondaryInfo }]}>{dlm ? formatDateThreads(dlm) : ''}</Text>
			</View>
		</>
	);
}

/**
 * Wrapping lets the date move below the button when the two don't fit side by side.
 */
const ownStyles = StyleSheet.create({ line: { flexWrap: 'wrap', gap: 8, marginTop: 4 } });
