import { useEffect, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';
import { ACTION_SHEET_ANIMATION_DURATION } from './usePresentation';

interface SheetMotion {
	isOpen: boolean;
	/** Where the sheet can rest, in ascending order. */
	heights: number[];
	isDraggable: boolean;
	/** How much of the sheet's upper end can be dragged; all of it if absent. */
	dragAreaHeight?: number;
	onDismiss: () => void;
}

/** How far ahead a flick reaches, in seconds of its speed. */
const FLICK = 0.15;
const timing = { duration: ACTION_SHEET_ANIMATION_DURATION, easing: Easing.out(Easing.cubic) };

/** Moves the sheet between its resting heights and out of the window, by itself or with the finger. */
export function useSheetMotion({ isOpen, heights, isDraggable, dragAreaHeight, onDismiss }: SheetMotion) {
	const [level, setLevel] = useState(0);
	const lowest = heights[0] ?? 0;
	const highest = heights.at(-1) ?? lowest;
	const resting = heights[level] ?? highest;
	/** The height of the part of the sheet that is in the window. */
	const shown = useSharedValue(0);
	const dragStart = useSharedValue(0);

	useEffect(() => {
		shown.value = withTiming(isOpen ? resting : 0, timing);
		if (!isOpen) setLevel(0);
	}, [isOpen, resting, shown]);

	function settle(height: number): void {
		const next = [0, ...heights].reduce((best, rest) =>
			Math.abs(rest - height) < Math.abs(best - height) ? rest : best
		);
		if (next === 0) {
			onDismiss();
			return;
		}
		shown.value = withTiming(next, timing);
		setLevel(heights.indexOf(next));
	}

	// A sheet that stays where it is takes the drag too, or the handle would count it as a press.
	const drag = Gesture.Pan()
		.hitSlop(dragAreaHeight === undefined ? undefined : { top: 0, height: dragAreaHeight })
		.activeOffsetY([-10, 10])
		.failOffsetX([-10, 10])
		.onStart(() => {
			dragStart.value = shown.value;
			scheduleOnRN(ignoreClickOfDrag);
		})
		.onUpdate(({ translationY }) => {
			if (isDraggable) shown.value = Math.min(highest, Math.max(0, dragStart.value - translationY));
		})
		.onEnd(({ velocityY }) => {
			if (isDraggable) scheduleOnRN(settle, shown.value - velocityY * FLICK);
		});

	// Below its lowest rest the sheet leaves the window; above, it grows.
	const sheetStyle = useAnimatedStyle(() => ({
		height: Math.max(lowest, shown.value),
		transform: [{ translateY: Math.max(0, lowest - shown.value) }]
	}));
	const backdropStyle = useAnimatedStyle(() => ({ opacity: Math.min(1, shown.value / Math.max(1, lowest)) }));

	return { drag, sheetStyle, backdropStyle };
}
