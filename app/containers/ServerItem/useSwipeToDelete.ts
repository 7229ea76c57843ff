import { Gesture } from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { ACTION_WIDTH, LONG_SWIPE, SMALL_SWIPE } from '@/containers/swipeDistances';
import { useLongSwipeJump } from '@/containers/useLongSwipeJump';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';
import { isLayoutRTL } from '@/platform/window/layoutDirection';

const spring = { overshootClamping: true };

/** Distances count from the row's place towards its start, whichever side that is. */
export function useSwipeToDelete(onDelete: () => void) {
	const towardsStart = isLayoutRTL() ? 1 : -1;
	const shift = useSharedValue(0);
	const rest = useSharedValue(0);
	const jump = useLongSwipeJump({ shift, side: 1 });

	function settle(distance: number): void {
		rest.value = distance;
		shift.value = withSpring(distance, spring);
	}

	function release(distance: number): void {
		const outcome = releaseRow(rest.value > 0, distance);
		if (outcome === 'delete') onDelete();
		else settle(outcome === 'open' ? ACTION_WIDTH : 0);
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
	// Otherwise its colour shines through at the edges of the row above it.
	const backgroundStyle = useAnimatedStyle(() => ({ opacity: shift.value > 0 ? 1 : 0 }));
	// The button follows the row into view. Beyond the long swipe it lags behind, to be seen apart from the row.
	const buttonStyle = useAnimatedStyle(() => {
		const bothWidths = 2 * ACTION_WIDTH;
		const followed =
			shift.value > LONG_SWIPE
				? (0.1 * shift.value * (shift.value - bothWidths)) / (LONG_SWIPE - bothWidths)
				: shift.value;
		return { transform: [{ translateX: (followed - ACTION_WIDTH + jump.value) * towardsStart }] };
	});

	return {
		pan,
		rowStyle,
		backgroundStyle,
		buttonStyle,
		isOpen: () => rest.value > 0,
		open: () => settle(ACTION_WIDTH),
		close: () => settle(0)
	};
}

/** What becomes of a row that is let go at this distance. */
export function releaseRow(wasOpen: boolean, distance: number): 'open' | 'close' | 'delete' {
	if (wasOpen ? distance > LONG_SWIPE : distance >= LONG_SWIPE) return 'delete';
	return (wasOpen ? distance >= SMALL_SWIPE : distance > 0) ? 'open' : 'close';
}
