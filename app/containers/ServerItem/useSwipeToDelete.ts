import { Gesture } from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { ignoreClickOfDrag } from '@/platform/dragClick';
import { isLayoutRTL } from '@/platform/layoutDirection';

/** The width of the delete button, and how far an open row rests from its place. */
export const ACTION_WIDTH = 80;
/** An open row that is dragged back to within this distance of its place closes. */
const SMALL_SWIPE = 40;
/** A row that is let go beyond this distance is deleted. */
const LONG_SWIPE = 200;

const spring = { overshootClamping: true };

/** Distances count from the row's place towards its start, whichever side that is. */
export function useSwipeToDelete(onDelete: () => void) {
	const towardsStart = isLayoutRTL() ? 1 : -1;
	const shift = useSharedValue(0);
	const rest = useSharedValue(0);

	function settle(distance: number): void {
		rest.value = distance;
		shift.value = withSpring(distance, spring);
	}

	function release(distance: number): void {
		const opensFrom = rest.value === 0 ? 0 : SMALL_SWIPE;
		if (distance > LONG_SWIPE) onDelete();
		else settle(distance > opensFrom ? ACTION_WIDTH : 0);
	}

	const pan = Gesture.Pan()
		.activeOffsetX([-10, 10])
		.failOffsetY([-20, 20])
		.onStart(() => {
			scheduleOnRN(ignoreClickOfDrag);
		})
		.onUpdate(({ translationX }) => {
			shift.value = Math.max(0, rest.value + translationX * towardsStart);
		})
		.onEnd(({ translationX }) => {
			scheduleOnRN(release, rest.value + translationX * towardsStart);
		});

	const rowStyle = useAnimatedStyle(() => ({ transform: [{ translateX: shift.value * towardsStart }] }));
	const buttonStyle = useAnimatedStyle(() => ({
		width: Math.max(ACTION_WIDTH, shift.value),
		// Otherwise its colour shines through at the edges of the row above it.
		opacity: shift.value > 0 ? 1 : 0
	}));

	return {
		pan,
		rowStyle,
		buttonStyle,
		isOpen: () => rest.value > 0,
		open: () => settle(ACTION_WIDTH),
		close: () => settle(0)
	};
}
