/*
 * Slides the current banner down from above the window, holds it for its time, then slides it back
 * and removes it. BannerHost reads the banner from its store and draws it under its own key, so
 * that a new key starts with a fresh position and fresh timers. The swipe, the tap and the last
 * timer all end in `hideNotification`, which takes the banner out of that store.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useTopOfBanners } from '@/containers/MediaCallHeader/barHeight';
import { ErrorBoundary } from '@/lib/react/ErrorBoundary';
import { ignoreClickOfDrag } from '@/platform/input/dragClick';
import { useUnseen } from '@/platform/input/firstMoment';
import { OverDialogs } from '@/platform/window/OverDialogs';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import { hideNotification, type ShownBanner, useBanner } from './banner';

/** More than any banner is high at the usual size of letters, with what lies above it. */
const HEIGHT = 250;
const SWIPE = 20;
const DURATION = 300;
const timing = { duration: DURATION, easing: Easing.inOut(Easing.quad) };

/** Where banners come down from the upper edge of the window. */
export function BannerHost() {
	const top = useTopOfBanners();
	const banner = useBanner(state => state.banner);
	if (!banner) return null;
	const { key, swipeEnabled } = banner;
	const shown = (
		<View style={[styles.host, { top }, !swipeEnabled && styles.urgent]}>
			<Banner key={key} banner={banner} />
		</View>
	);
	if (swipeEnabled) return shown;
	// A banner that can't be swiped away is lifted over dialogs. The key is repeated here so that
	// the wrapper is mounted anew with each banner too.
	return <OverDialogs key={key}>{shown}</OverDialogs>;
}

function Banner({ banner }: { banner: ShownBanner }) {
	const { content, duration, hideOnPress, swipeEnabled } = banner;
	const { fontScale } = useResponsiveLayout();
	// Small letters don't lower it: a scale of 0.8 still gives -250, a scale of 2 gives -500.
	const outOfSight = -HEIGHT * Math.max(1, fontScale);
	const shift = useSharedValue(outOfSight);
	const isUnseen = useUnseen();

	// With a duration of 3000 the banner starts to leave at 3000 ms and is removed at 3300, once
	// the slide is over. The cleanup has to stop both timers, or those of a replaced banner would
	// hide its successor. A change of letter size runs this again and starts the time over.
	useEffect(() => {
		shift.value = withTiming(0, timing);
		const leaving = setTimeout(() => {
			shift.value = withTiming(outOfSight, timing);
		}, duration);
		const end = setTimeout(hideNotification, duration + DURATION);
		return () => {
			clearTimeout(leaving);
			clearTimeout(end);
		};
	}, [duration, shift, outOfSight]);

	const swipe = Gesture.Pan()
		.enabled(swipeEnabled)
		.activeOffsetY([-10, 10])
		.onStart(() => {
			scheduleOnRN(ignoreClickOfDrag);
		})
		.onUpdate(({ translationY }) => {
			// It follows the finger upwards only; a pull down leaves it at 0.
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

	// The tap has to wait until the swipe has failed. The swipe begins only after 10 points up or
	// down, so a slightly unsteady press still counts as one.
	return (
		<GestureDetector gesture={Gesture.Exclusive(swipe, press)}>
			<Animated.View style={[style, isUnseen && styles.unseen]}>
				<ErrorBoundary>{content}</ErrorBoundary>
			</Animated.View>
		</GestureDetector>
	);
}

const styles = StyleSheet.create({
	host: { position: 'absolute', start: 0, end: 0, zIndex: 1, pointerEvents: 'box-none' },
	// Above an open action sheet: who calls doesn't wait for ever.
	urgent: { zIndex: 2 },
	unseen: { pointerEvents: 'none' }
});
