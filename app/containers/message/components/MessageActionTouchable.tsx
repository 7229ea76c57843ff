import { Pressable, type PressableProps } from '@/platform/elements/Pressable';
import { rowActions } from '@/platform/rowAccessibility';
import { useMessageLongPress } from '../presses';

interface MessageActionTouchableProps extends PressableProps {
	onLongPress?: () => void;
}

/** As the system itself calls it. */
const LONG_PRESS = [{ name: 'longpress' }];

/**
 * A pressable part of a message. Its long press is the message's own, unless it brings another, which the menu key and the
 * right mouse button then do too.
 */
export function MessageActionTouchable({ onLongPress, ...rest }: MessageActionTouchableProps) {
	const openActions = useMessageLongPress();
	return (
		<Pressable
			accessibilityRole='button'
			onLongPress={onLongPress ?? openActions}
			{...(onLongPress && rowActions(LONG_PRESS, onLongPress))}
			{...rest}
		/>
	);
}
