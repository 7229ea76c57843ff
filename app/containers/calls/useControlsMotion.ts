import { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { CONTROLS_ANIMATION_DURATION } from './callLayout';

/** The style of what goes out of sight with the controls of a call: it fades, and moves by so much. */
export function useControlsMotion(isShown: boolean, distance: number) {
	const shown = useDerivedValue(
		() => withTiming(isShown ? 1 : 0, { duration: CONTROLS_ANIMATION_DURATION }),
		[isShown]
	);
	return useAnimatedStyle(() => ({
		opacity: shown.value,
		transform: [{ translateY: (1 - shown.value) * distance }]
	}));
}
