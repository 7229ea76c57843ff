/*
 * Moves a highlight along three dots for as long as the component is mounted. A timer in
 * DotsLoader advances the number of the active dot, and each Dot animates its own size when its
 * turn begins or ends.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { useTheme } from '@/theme/ThemeContext';

/**
 * Counted from 1, to match the values that active takes.
 */
const DOTS = [1, 2, 3];
/** In milliseconds. */
const STEP = 300;
/**
 * Longer than STEP, so a dot is still changing size when the next one starts and the movements
 * overlap.
 */
const timing = { duration: 400 };

/** Three dots, of which one after the other stands out. */
export function DotsLoader() {
	const [active, setActive] = useState(1);
	useEffect(() => {
		// The remainder leads back to the start: 1 gives 2, 2 gives 3, and 3 gives 0 + 1 = 1.
		const timer = setInterval(() => setActive(dot => (dot % DOTS.length) + 1), STEP);
		// Without this the timer would go on setting state after the dots are gone.
		return () => clearInterval(timer);
	}, []);
	return (
		<View style={styles.dots} testID='dots-loader' aria-hidden>
			{DOTS.map(dot => (
				<Dot key={dot} isActive={dot === active} />
			))}
		</View>
	);
}

function Dot({ isActive }: { isActive: boolean }) {
	const { colors } = useTheme();
	// Only the scale is animated; the color changes at once.
	const growth = useAnimatedStyle(() => ({ transform: [{ scale: withTiming(isActive ? 1.4 : 1, timing) }] }));
	const backgroundColor = isActive ? colors.badgeBackgroundLevel2 : colors.badgeBackgroundLevel1;
	return <Animated.View style={[styles.dot, { backgroundColor }, growth]} />;
}

const styles = StyleSheet.create({
	dots: { flexDirection: 'row', alignItems: 'center', gap: 6, marginStart: 10 },
	dot: { width: 8, height: 8, borderRadius: 4 }
});
