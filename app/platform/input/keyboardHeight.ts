import { useKeyboardHandler } from 'react-native-keyboard-controller';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';

/** The height of the soft keyboard, kept on the thread that draws, so that a layout can follow a finger. */
export function useKeyboardHeight(): SharedValue<number> {
	const keyboardHeight = useSharedValue(0);
	useKeyboardHandler(
		{
			onStart: ({ duration, height }) => {
				'worklet';
				// A movement without duration is reported before its height is settled.
				if (duration !== 0) keyboardHeight.value = height;
			},
			onInteractive: ({ height }) => {
				'worklet';
				keyboardHeight.value = height;
			},
			onEnd: ({ height }) => {
				'worklet';
				keyboardHeight.value = Math.max(0, height);
			}
		},
		[]
	);
	return keyboardHeight;
}
