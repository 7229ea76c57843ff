import { type GestureResponderEvent, Text, type TextProps } from 'react-native';
import { useFirstMoment } from '../input/firstMoment';

interface PressableTextProps extends TextProps {
	onPress?: () => void;
	onLongPress?: () => void;
}

/** A run inside a text that can be pressed, also long. */
export function PressableText({ onPress, ...rest }: PressableTextProps) {
	const isTooEarly = useFirstMoment();
	const press = onPress && ((event: GestureResponderEvent) => !isTooEarly(event) && onPress());
	return <Text accessibilityRole={onPress && 'link'} {...rest} onPress={press || undefined} />;
}
