/**
 * A picture in its box, under fingers, mouse wheel or keyboard. It is never smaller than the box and never leaves it.
 * Distances count from the middle.
 */
import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';

const LARGEST = 4;
/**
 * `delay` is the longest pause between the two taps in milliseconds, `distance` how far the finger
 * may stray.
 */
const DOUBLE_TAP = { scale: 2, distance: 70, delay: 120, animation: { duration: 200 } };
const SWIPE_DISTANCE = 60;

/** Hard enough that the next double tap finds the picture at rest. */
const SPRING = { stiffness: 900, damping: 120, mass: 1 };
const SPRING_HOME = { ...SPRING, overshootClamping: true };

export type Side = 'left' | 'right';

/** `onSwipe` asks for what lies at that side, once the picture itself has nothing more there. */
export function useZoom(width: number, height: number, onSwipe?: (side: Side) => void) {
	const scale = useSharedValue(1);
	const x = useSharedValue(0);
	const y = useSharedValue(0);
	// Where the running gesture began. Pinch writes only the scale and pan only the place, since
	// both can run at once and would otherwise spoil each other's start.
	const before = useSharedValue({ scale: 1, x: 0, y: 0 });
	// The shifts come before the scale, so x and y are distances in the box and don't grow with
	// the zoom.
	const pictureStyle = useAnimatedStyle(() => ({
		transform: [{ translateX: x.value }, { translateY: y.value }, { scale: scale.value }]
	}));

	const { gesture, input } = useMemo(() => {
		function moveTo(toX: number, toY: number): void {
			'worklet';
			// How far the picture sticks out at each side, as a share of the box. At scale 2 it is
			// 0.5, so in a box 300 wide x may run from -150 to 150; at scale 1 it is 0 and the
			// picture can't move.
			const reach = (scale.value - 1) / 2;
			x.value = clamp(toX, -reach * width, reach * width);
			y.value = clamp(toY, -reach * height, reach * height);
		}
		function reset(): void {
			'worklet';
			scale.value = withSpring(1, SPRING);
			x.value = withSpring(0, SPRING_HOME);
			y.value = withSpring(0, SPRING_HOME);
		}

		const pinch = Gesture.Pinch()
			.onStart(() => {
				before.value = { ...before.value, scale: scale.value };
			})
			.onUpdate(({ scale: factor }) => {
				// A factor that is zero, negative or not a number counts as 1. From scale 2, a
				// factor of 3 would give 6 and is held at 4.
				scale.value = clamp(before.value.scale * (factor > 0 ? factor : 1), 1, LARGEST);
				// A smaller picture has less reach, so its present place has to be limited again.
				moveTo(x.value, y.value);
			});
		const pan = Gesture.Pan()
			.maxPointers(2)
			.onStart(() => {
				before.value = { ...before.value, x: x.value, y: y.value };
				scheduleOnRN(ignoreClickOfDrag);
			})
			.onUpdate(({ translationX, translationY }) => {
				moveTo(before.value.x + translationX, before.value.y + translationY);
			})
			.onEnd(({ translationX, translationY }) => {
				if (scale.value !== 1) return;
				reset();
				// Sideways movement has to exceed both 60 and the movement up or down: 80 across
				// and 30 down is a swipe, 80 across and 90 down isn't.
				const isSwipe = Math.abs(translationX) > Math.max(SWIPE_DISTANCE, Math.abs(translationY));
				if (isSwipe && onSwipe) scheduleOnRN(onSwipe, translationX > 0 ? 'left' : 'right');
			});
		const doubleTap = Gesture.Tap()
			.numberOfTaps(2)
			.maxDelay(DOUBLE_TAP.delay)
			.maxDistance(DOUBLE_TAP.distance)
			.onEnd(tap => {
				if (scale.value > 1) {
					reset();
					return;
				}
				scale.value = withTiming(DOUBLE_TAP.scale, DOUBLE_TAP.animation);
				// Keeps the tapped point under the finger. In a box 300 wide, a tap at 250 is 100
				// right of the middle; doubled that is 200, and a shift of -100 brings it back to
				// 100.
				x.value = withTiming(width / 2 - tap.x, DOUBLE_TAP.animation);
			});

		const input = {
			zoomBy(factor: number, atX = 0, atY = 0) {
				const next = clamp(scale.value * factor, 1, LARGEST);
				// Taken from the limited scale, so at the largest size growth is 1 and the place
				// stays as it is. From scale 1 and x 0, doubling at 50 gives 50 - 50 * 2 = -50,
				// which leaves that point where it was.
				const growth = next / scale.value;
				scale.value = next;
				moveTo(atX - (atX - x.value) * growth, atY - (atY - y.value) * growth);
			},
			moveBy(byX: number, byY: number) {
				// At scale 1 a sideways step asks for a neighbour, with the same signs as a swipe.
				if (scale.value === 1 && byX) onSwipe?.(byX > 0 ? 'left' : 'right');
				else moveTo(x.value + byX, y.value + byY);
			},
			reset
		};
		return { gesture: Gesture.Simultaneous(pinch, pan, doubleTap), input };
	}, [width, height, onSwipe, scale, x, y, before]);

	return { gesture, input, pictureStyle };
}

function clamp(value: number, min: number, max: number): number {
	'worklet';
	return Math.max(min, Math.min(value, max));
}
