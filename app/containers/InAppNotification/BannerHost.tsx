import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';
import { hideNotification, type ShownBanner, useBanner } from './banner';

/** Further than any banner is high. */
const OUT_OF_SIGHT = -200;
const SWIPE = 20;
const DURATION = 300;
const timing = { duration: DURATION, easing: Easing.inOut(Easing.quad) };

/** Where banners come down from the upper edge of the window. */
export function BannerHost() {
	const { top } = useSafeAreaInsets();
	const banner = useBanner(state => state.banner);
	return <View style={[styles.host, { top }]}>{banner && <Banner key={banner.key} banner={banner} />}</View>;
}

function Banner({ banner }: { banner: ShownBanner }) {
	const { content, duration, hideOnPress, swipeEnabled } = banner;
	const shift = useSharedValue(OUT_OF_SIGHT);

	useEffect(() => {
		shift.value = withTiming(0, timing);
		const leaving = setTimeout(() => {
			shift.value = withTiming(OUT_OF_SIGHT, timing);
		}, duration);
		const end = setTimeout(hideNotification, duration + DURATION);
		return () => {
			clearTimeout(leaving);
			clearTimeout(end);
		};
	}, [duration, shift]);

	const swipe = Gesture.Pan()
		.enabled(swipeEnabled)
		.activeOffsetY([-10, 10])
		.onStart(() => {
			scheduleOnRN(ignoreClickOfDrag);
		})
		.onUpdate(({ translationY }) => {
			shift.value = Math.min(0, translationY);
		})
		.onEnd(({ translationY }) => {
			if (translationY < -SWIPE) scheduleOnRN(hideNotification);
			else shift.value = withTiming(0, timing);
		});
	const press = Gesture.Tap()
		.enabled(hideOnPress)
		.onEnd(() => {
			scheduleOnRN(hideNotification);
		});
	const style = useAnimatedStyle(() => ({ transform: [{ translateY: shift.value }] }));

	return (
		<GestureDetector gesture={Gesture.Exclusive(swipe, press)}>
			<Animated.View style={style}>{content}</Animated.View>
		</GestureDetector>
	);
}

const styles = StyleSheet.create({
	host: { position: 'absolute', start: 0, end: 0, zIndex: 1, pointerEvents: 'box-none' }
});
