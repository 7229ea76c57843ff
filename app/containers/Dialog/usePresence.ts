import { useEffect, useEffectEvent, useState } from 'react';
import { Animated } from 'react-native';

/**
 * For what comes and goes gradually: whether any of it is there, and how much, from 0 to 1. `duration` is in milliseconds,
 * and `onGone` hears that nothing is left.
 */
export function usePresence(isOpen: boolean, duration: number, onGone?: () => void) {
	const [isShown, setIsShown] = useState(isOpen);
	const [progress] = useState(() => new Animated.Value(0));
	if (isOpen && !isShown) setIsShown(true);
	const leave = useEffectEvent(() => {
		setIsShown(false);
		onGone?.();
	});
	useEffect(() => {
		if (!isShown) return;
		const animation = Animated.timing(progress, { toValue: isOpen ? 1 : 0, duration, useNativeDriver: true });
		animation.start(({ finished }) => {
			if (finished && !isOpen) leave();
		});
		return () => animation.stop();
	}, [isShown, isOpen, duration, progress]);
	return { isShown, progress };
}
