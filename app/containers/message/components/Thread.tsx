/*
 * Draws the line below the first message of a thread: a button that opens it, and the counts with
 * the follow bell. The data comes from hooks on the message, the handlers from the room.
 * ThreadDetails gets all it shows as props, so it depends on neither.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useMessageUser, useOnThreadPress, useToggleFollowThread } from '@/containers/room/roomStore';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { useMessageItem, useOpensThread, useReplies, useThreadBadgeColor, useThreadData } from '../messageStore';
import styles from '../styles';
import { useMessageText } from '../useMessageText';
import { MessageActionTouchable } from './MessageActionTouchable';
import { ThreadDetails } from './ThreadDetails';

/** Leads from the first message of a thread to its replies. */
export const Thread = memo(() => (useOpensThread() ? <ThreadLine /> : null));
Thread.displayName = 'Thread';

/**
 * Kept apart from Thread so that these hooks run only for messages that open a thread.
 */
function ThreadLine() {
	const { colors, theme } = useTheme();
	const { tcount, id } = useThreadData();
	const replies = useReplies();
	const badgeColor = useThreadBadgeColor();
	const { messageText } = useMessageText();
	const message = useMessageItem();
	const userId = useMessageUser()?.id ?? '';
	const onThreadPress = useOnThreadPress();
	const toggleFollowThread = useToggleFollowThread();

	const backgroundColor = badgeColor ? colors.badgeBackgroundLevel2 : colors.buttonBackgroundSecondaryDefault;
	// Black is left for one case, the light theme without a badge. With a badge the text is white
	// in every theme, as it is on the plain button in the others.
	const color = badgeColor || theme !== 'light' ? colors.fontWhite : colors.fontPureBlack;
	// Without a press handler in the room the button is left out, and the details stand alone.
	return (
		<View style={[styles.buttonContainer, ownStyles.line]}>
			{onThreadPress && (
				<MessageActionTouchable
					style={[styles.button, { backgroundColor }]}
					onPress={() => onThreadPress(message)}
					accessibilityLabel={i18n.t('View_Thread')}
					testID={`message-thread-button-${messageText ?? ''}`}
				>
					<Text style={[styles.buttonText, { color }]}>{i18n.t('View_Thread')}</Text>
				</MessageActionTouchable>
			)}
			<ThreadDetails
				item={{ tcount, replies, id }}
				user={{ id: userId }}
				badgeColor={badgeColor}
				toggleFollowThread={toggleFollowThread}
				style={ownStyles.details}
			/>
		</View>
	);
}

// The details go below the button where they have no room beside it.
const ownStyles = StyleSheet.create({ line: { flexWrap: 'wrap', gap: 12, rowGap: 4 }, details: { flexGrow: 1 } });
