import { type SharedValue, useAnimatedReaction, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { impact } from '@/platform/haptics';
import { ACTION_WIDTH, LONG_SWIPE } from './swipeDistances';

interface LongSwipe {
	/** The row's offset. */
	shift: SharedValue<number>;
	/** The sign of the offset on the side in question. */
	side: 1 | -1;
}

/** Lets the user feel and see that a row may be let go: the button that it will press jumps by the returned distance. */
export function useLongSwipeJump({ shift, side }: LongSwipe): SharedValue<number> {
	const distance = useSharedValue(0);

	function announce(isLong: boolean): void {
		impact();
		distance.value = withSpring(isLong ? ACTION_WIDTH : 0, { overshootClamping: true, mass: 0.7 });
	}

	useAnimatedReaction(
		() => shift.value * side > LONG_SWIPE,
		(isLong, wasLong) => {
			if (wasLong !== null && isLong !== wasLong) scheduleOnRN(announce, isLong);
		}
	);
	return distance;
}
