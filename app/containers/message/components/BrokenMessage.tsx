import { StyleSheet } from 'react-native';
import { BrokenText } from '@/containers/SafePart';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import { useRetryWhenChanged } from '@/lib/react/ErrorBoundary';
import { useMessageStore } from '../messageStore';
import { useMessageLongPress } from '../presses';
import styles from '../styles';
import { AVATAR_SIZE } from './AvatarContainer';

/** Stands in place of a message that can't be drawn. Its menu opens all the same, so that somebody can delete it. */
export function BrokenMessage({ onRetry }: { onRetry: () => void }) {
	useRetryWhenChanged(useMessageStore(), onRetry);
	const openActions = useMessageLongPress();
	return (
		<Touch onPress={openActions} onLongPress={openActions} accessibilityHint={i18n.t('Show_message_actions')}>
			<BrokenText style={ownStyles.text} />
		</Touch>
	);
}

// Where the words of the others begin.
const START = styles.container.paddingHorizontal + AVATAR_SIZE + styles.messageContent.marginStart;
const ownStyles = StyleSheet.create({ text: { paddingStart: START, paddingEnd: styles.container.paddingHorizontal } });
