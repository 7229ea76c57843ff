import { type KeyboardEvent, type MouseEvent, type SyntheticEvent, useEffect, useRef } from 'react';
import { Text, type TextProps } from 'react-native';
import { useFirstMoment } from '../input/firstMoment';
import { isPressScrolled } from '../input/scrolledPress.web';

interface PressableTextProps extends TextProps {
	onPress?: () => void;
	onLongPress?: () => void;
}

const LONG_PRESS = 500;

/**
 * A run inside a text that can be pressed, also long and from the keyboard. By itself a text here takes clicks alone, and
 * a long press would go to whatever pressable area it lies in.
 */
export function PressableText({ onPress, onLongPress, ...rest }: PressableTextProps) {
	const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
	const wasLong = useRef(false);
	const isTooEarly = useFirstMoment();
	const endPress = () => clearTimeout(timer.current);
	useEffect(() => () => clearTimeout(timer.current), []);

	const handlers: object = {
		onStartShouldSetResponder: () => true,
		onResponderGrant() {
			wasLong.current = false;
			endPress();
			if (!onLongPress) return;
			timer.current = setTimeout(() => {
				wasLong.current = true;
				onLongPress();
			}, LONG_PRESS);
		},
		onResponderRelease: endPress,
		onResponderTerminate: endPress,
		onResponderTerminationRequest: (event: SyntheticEvent) => !isPressScrolled(event),
		onClick(event: MouseEvent) {
			event.stopPropagation();
			if (!wasLong.current && !isTooEarly(event)) onPress?.();
			wasLong.current = false;
		},
		onKeyDown(event: KeyboardEvent) {
			if (event.key !== 'Enter' || !onPress) return;
			event.stopPropagation();
			onPress();
		}
	};
	return <Text accessibilityRole={onPress && 'link'} {...rest} {...handlers} />;
}
