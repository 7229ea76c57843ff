/*
 * Decides whether a message can be pressed as a whole, and wires up the presses if so. A still
 * message is drawn bare; any other goes to PressableMessage, which gathers the rules, labels and
 * handlers from hooks and hands them to MessageTouch. Touch, keyboard and screen reader open the
 * actions through one function.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { useIsBeingEdited } from '@/containers/room/messageActionStore';
import { CALL_STARTED } from '@/helpers/messageText';
import { isKeyPress } from '@/platform/rowAccessibility';
import { useTheme } from '@/theme/ThemeContext';
import {
	SHOW_ACTIONS,
	useMessageAccessibilityActions,
	useMessageAccessibilityHint,
	useMessageAccessibilityLabel
} from '../accessibility';
import { useLastFocusedMessageRef } from '../lastFocusedMessage';
import { isInfoMessage } from '../messageItem';
import { hasFailed, useInRow, useMessageField } from '../messageStore';
import { leadsSomewhere, touchRules, useMessageLongPress, useMessagePress } from '../presses';
import { Message } from './Message';
import { MessageTouch } from './MessageTouch';

interface MessageTouchableProps {
	isPreview?: boolean;
	highlighted?: boolean;
}

/** The message as something to press. System messages lead nowhere, and a failed one or a call has a button of its own. */
export const MessageTouchable = memo((props: MessageTouchableProps) => {
	// One of the three cases is enough. When the answer changes, as when a failed message gets
	// sent, React mounts the content anew, because the element type differs.
	const isStill = useMessageField(
		message => hasFailed(message) || isInfoMessage(message) || message.t === CALL_STARTED
	);
	return isStill ? <Message isPreview={props.isPreview} /> : <PressableMessage {...props} />;
});
MessageTouchable.displayName = 'MessageTouchable';

function PressableMessage({ isPreview, highlighted }: MessageTouchableProps) {
	const { colors } = useTheme();
	const { id, isTappable, hasActions, isWayOn } = useInRow((item, room, row) => ({
		id: item.id,
		isTappable: touchRules(item, room, row).tappable,
		hasActions: !!row.onLongPress,
		isWayOn: leadsSomewhere(item, room, row)
	}));
	const isBeingEdited = useIsBeingEdited(id);
	const onPress = useMessagePress();
	const openActions = useMessageLongPress();
	const { ref, markAsLastFocused } = useLastFocusedMessageRef();
	const accessibilityLabel = useMessageAccessibilityLabel();
	const accessibilityHint = useMessageAccessibilityHint();
	// False is passed only for a message that is tappable and whose row has a long press; if
	// either is lacking, it is true.
	const accessibilityActions = useMessageAccessibilityActions(!(isTappable && hasActions));

	// Long press, key press and the accessibility action all come through here, so each of them
	// marks the message before its actions open.
	const onLongPress = () => {
		markAsLastFocused();
		openActions();
	};
	// The highlight wins over editing. With neither, the value is falsy and the style below adds
	// no background.
	const background = highlighted ? colors.surfaceNeutral : isBeingEdited && colors.statusBackgroundWarning2;
	return (
		<MessageTouch
			ref={ref}
			// By the keyboard a message that leads nowhere opens its actions.
			onPress={event => (!isWayOn && hasActions && isKeyPress(event) ? onLongPress() : onPress())}
			onLongPress={onLongPress}
			enabled={isTappable}
			accessibilityLabel={accessibilityLabel}
			accessibilityHint={accessibilityHint}
			accessibilityActions={accessibilityActions}
			onAccessibilityAction={name => name === SHOW_ACTIONS && onLongPress()}
			// A hand over every text would promise more than most messages keep.
			style={[!!background && { backgroundColor: background }, !isWayOn && styles.text]}
			testID={isBeingEdited ? `message-editing-${id}` : undefined}
		>
			<Message isPreview={isPreview} />
		</MessageTouch>
	);
}

const styles = StyleSheet.create({ text: { cursor: 'auto' } });
