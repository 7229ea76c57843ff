/*
 * Switches between an empty strip at the top of the window and the bar of a call, by whether the
 * call store holds one. CallBar sets three parts in a row: a button that toggles the focus, the
 * title and subtitle that lead to the room, and a button that ends the call. It publishes its
 * measured height through useBarHeight for as long as it is mounted. The empty strip reads
 * useDimming instead and darkens along with the screens.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { navigateToCallRoom, useHasCallRoom } from '@/containers/calls/navigateToCallRoom';
import { useControlsMotion } from '@/containers/calls/useControlsMotion';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { Touch } from '@/containers/Touch';
import i18n from '@/i18n';
import log from '@/lib/log';
import { useCallStore, useControlsVisible } from '@/media-signaling/callStore';
import { setReachable } from '@/platform/input/pageFocus';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { useBarHeight } from './barHeight';
import { useDimming } from './dimming';
import { Subtitle } from './Subtitle';
import { Title } from './Title';

/**
 * The bar of a running voice call, above every screen. Without a call it only keeps the top of the screen free, so that
 * the headers below it need not.
 */
export function MediaCallHeader() {
	const { colors } = useTheme();
	const { top } = useSafeAreaInsets();
	// Selects a boolean, so that changes within a running call don't draw the header anew.
	const hasCall = useCallStore(({ call }) => call !== null);
	// Needed by the empty strip only, but read above the early return, because hooks must run in
	// the same order at each render.
	const opacity = useDimming(dimming => dimming.opacity);
	if (hasCall) return <CallBar />;
	return (
		<View testID='media-call-header-empty' style={{ height: top, backgroundColor: colors.surfaceNeutral }}>
			<View style={{ flex: 1, backgroundColor: colors.backdropColor, opacity }} />
		</View>
	);
}

function CallBar() {
	const { colors } = useTheme();
	const { top } = useSafeAreaInsets();
	const hasControls = useControlsVisible();
	// While the call is focused the bar comes and goes with the controls; otherwise it is there
	// throughout. The controls are read on a line of their own, as a hook behind the || would be
	// skipped at times.
	const isShown = useCallStore(({ focused }) => !focused) || hasControls;
	const motion = useControlsMotion(isShown, -100);
	const bar = useRef<View>(null);
	// The hidden style keeps only touches away, and the bar stays mounted. setReachable gets the
	// same flag in a layout effect, before the change is painted.
	useLayoutEffect(() => setReachable(bar.current, isShown), [isShown]);
	// onLayout reports nothing once the bar is gone. Without this reset useTopOfBanners would go
	// on placing banners below a bar that no longer exists.
	useEffect(() => () => useBarHeight.setState({ height: 0 }), []);
	return (
		// What shows in its place is part of the call's screen.
		<View
			onLayout={({ nativeEvent }) => useBarHeight.setState({ height: nativeEvent.layout.height })}
			style={{ backgroundColor: colors.surfaceHover }}
		>
			<Animated.View
				ref={bar}
				testID='media-call-header'
				style={[
					styles.bar,
					{ paddingTop: top, backgroundColor: colors.surfaceNeutral, borderBottomColor: colors.strokeLight },
					!isShown && styles.hidden,
					motion
				]}
			>
				<Collapse />
				<Content />
				<EndCall />
			</Animated.View>
		</View>
	);
}

function Collapse() {
	const isFocused = useCallStore(({ focused }) => focused);
	const toggleFocus = useCallStore(state => state.toggleFocus);
	return (
		<HeaderButton.Container left>
			<HeaderButton.Item
				iconName={isFocused ? 'arrow-collapse' : 'arrow-expand'}
				accessibilityLabel={i18n.t('Minimize')}
				onPress={toggleFocus}
				testID='media-call-header-collapse'
			/>
		</HeaderButton.Container>
	);
}

/** Leads to the direct message with the other party. */
function Content() {
	// Without a room the area is disabled and drawn at half opacity, but still shows the title and
	// subtitle.
	const hasRoom = useHasCallRoom();
	return (
		<Touch
			onPress={() => void navigateToCallRoom().catch(log)}
			disabled={!hasRoom}
			rectButtonStyle={styles.content}
			style={!hasRoom && styles.disabled}
			testID='media-call-header-content'
		>
			<Title />
			<Subtitle />
		</Touch>
	);
}

/**
 * Doesn't take the bar away itself: that happens when the store's call becomes null and
 * MediaCallHeader changes to the empty strip.
 */
function EndCall() {
	const { colors } = useTheme();
	const endCall = useCallStore(state => state.endCall);
	return (
		<HeaderButton.Container>
			<HeaderButton.Item
				iconName='phone-off'
				color={colors.fontDanger}
				accessibilityLabel={i18n.t('End')}
				onPress={endCall}
				testID='media-call-header-end'
			/>
		</HeaderButton.Container>
	);
}

const styles = StyleSheet.create({
	bar: {
		flexDirection: 'row',
		alignItems: 'center',
		justifyContent: 'space-between',
		paddingHorizontal: 12,
		borderBottomWidth: hairlineWidth
	},
	hidden: { pointerEvents: 'none' },
	// As high with one line as with two.
	content: { flex: 1, justifyContent: 'center', minHeight: 48, paddingVertical: 6 },
	disabled: { opacity: 0.5 }
});
