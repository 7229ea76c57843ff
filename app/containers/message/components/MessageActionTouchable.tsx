import { Pressable, type PressableProps } from '@/platform/elements/Pressable';
import { useMessageLongPress } from '../presses';

/** A pressable part of a message. Its long press is the message's own, unless it brings another. */
export function MessageActionTouchable(props: PressableProps) {
	const onLongPress = useMessageLongPress();
	return <Pressable accessibilityRole='button' onLongPress={onLongPress} {...props} />;
}
