import { useEffect } from 'react';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { onKeyboardChange } from './keyboard';

/** How much of the page the on-screen keyboard covers. */
export function useKeyboardHeight(): SharedValue<number> {
	const keyboardHeight = useSharedValue(0);
	useEffect(
		() =>
			onKeyboardChange(({ height }) => {
				keyboardHeight.value = height;
			}),
		[keyboardHeight]
	);
	return keyboardHeight;
}
