import { Text, type TextProps } from 'react-native';

interface PressableTextProps extends TextProps {
	onPress?: () => void;
	onLongPress?: () => void;
}

/** A run inside a text that can be pressed, also long. */
export function PressableText(props: PressableTextProps) {
	return <Text accessibilityRole={props.onPress && 'link'} {...props} />;
}
