/*
 * Moves a view from side to side through a chain of short timings, all of which drive one shared
 * offset.
 */
import { useState } from 'react';
import { Animated } from 'react-native';

const DISTANCE = 10;
const SWINGS = 10;

type Shake = readonly [style: { transform: { translateX: Animated.Value }[] }, shake: (duration?: number) => void];

/** Lets a view shake its head. */
export function useShake(): Shake {
	const [offset] = useState(() => new Animated.Value(0));
	const swing = (toValue: number, duration: number) =>
		Animated.timing(offset, { toValue, duration, useNativeDriver: true });

	function shake(duration = 500): void {
		const swings = Array.from({ length: SWINGS }, (_, index) => {
			const isLast = index === SWINGS - 1;
			// Even steps go left, odd ones right, and the last one back to 0, so the view ends
			// where it began. By default each takes 500 / 10 = 50 ms.
			return swing(isLast ? 0 : index % 2 ? DISTANCE : -DISTANCE, duration / SWINGS);
		});
		Animated.sequence(swings).start();
	}

	return [{ transform: [{ translateX: offset }] }, shake];
}
