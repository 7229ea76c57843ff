/*
 * Lets a finger drag a row sideways, then springs it to the rest that `onRelease` returns. During
 * the drag the gesture writes `offset`, and the animated style moves the row without a render. The
 * end of the drag is handed to the JS thread, where `settle` stores the new rest and starts the
 * spring; `close` settles at 0.
 */
import { useMemo, useRef, useState } from 'react';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import type { SlidingRowProps } from './slidingRowTypes';

const spring = { overshootClamping: true };

/** A row that a finger can push sideways. */
export function SlidingRow({ enabled, limit, onRelease, behind, children }: SlidingRowProps) {
	const offset = useSharedValue(0);
	// The rest is held twice: `onUpdate` reads this one on the UI thread, `isOpen` and `release`
	// read the ref. `settle` has to write both, or the next drag would start from an old place.
	const restShared = useSharedValue(0);
	const rest = useRef(0);
	const [hasMoved, setHasMoved] = useState(false);

	const { pan, row } = useMemo(() => {
		function settle(next: number): void {
			rest.current = next;
			restShared.value = next;
			offset.value = withSpring(next, spring);
		}
		const begin = () => setHasMoved(true);
		const release = (distance: number) => settle(onRelease(rest.current, distance));
		return {
			row: { isOpen: () => rest.current !== 0, close: () => settle(0) },
			pan: Gesture.Pan()
				.enabled(enabled)
				.activeOffsetX([-10, 10])
				.failOffsetY([-20, 20])
				.onStart(() => {
					scheduleOnRN(begin);
				})
				.onUpdate(({ translationX }) => {
					// With a rest of 80 and a limit of 200, a push of 150 stops at 200. The limit
					// holds to the right only.
					offset.value = Math.min(restShared.value + translationX, limit);
				})
				.onEnd(({ translationX }) => {
					scheduleOnRN(release, translationX);
				})
		};
	}, [enabled, limit, onRelease, offset, restShared]);
	const style = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));

	return (
		<>
			{hasMoved && behind(offset, row)}
			<GestureDetector gesture={pan}>
				<Animated.View style={style}>{children(row)}</Animated.View>
			</GestureDetector>
		</>
	);
}
