import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
	Extrapolation,
	interpolate,
	useAnimatedStyle,
	useSharedValue,
	withRepeat,
	withSequence,
	withTiming
} from 'react-native-reanimated';
import i18n from '@/i18n';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LOADING_EVENT } from '@/lib/signals/loadingOverlay';
import { showToast } from '@/lib/signals/toast';
import { Pressable } from '@/platform/elements/Pressable';
import { getFocus, holdFocus } from '@/platform/input/pageFocus';
import { pixelDensity } from '@/platform/window/windowMetrics';
import logo from '@/static/images/logo.png';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export const LOADING_TEST_ID = 'loading';
export const LOADING_BUTTON_TEST_ID = 'loading-button';
export const LOADING_IMAGE_TEST_ID = 'loading-image';

/** On a dead connection an answer may take a minute. What is still under way then goes on without a cover. */
const LONGEST_COVER = 10_000;

/**
 * Keeps every touch from the app while something must finish first. A tap ends the wait if its caller allows that; any other
 * wait has an end of its own.
 */
export function Loading() {
	const [isShown, setIsShown] = useState(false);
	const onCancel = useRef<() => void>(undefined);

	useEffect(() => {
		let end: ReturnType<typeof setTimeout>;
		const giveUp = () => {
			setIsShown(false);
			showToast(i18n.t('Workspace_still_silent'));
		};
		const stop = EventEmitter.on(LOADING_EVENT, request => {
			clearTimeout(end);
			setIsShown(request.visible);
			// Whoever shows the overlay a second time doesn't take the way out from the first.
			onCancel.current = request.visible ? (request.onCancel ?? onCancel.current) : undefined;
			if (request.visible && !onCancel.current) end = setTimeout(giveUp, LONGEST_COVER);
		});
		return () => {
			clearTimeout(end);
			stop();
		};
	}, []);

	function cancel(): void {
		const call = onCancel.current;
		if (!call) return;
		onCancel.current = undefined;
		setIsShown(false);
		call();
	}

	return isShown && <Overlay onPress={cancel} />;
}

function Overlay({ onPress }: { onPress: () => void }) {
	const { colors } = useTheme();
	const { backdropColor, backdropOpacity } = colors;
	const overlay = useRef<View>(null);
	const button = useRef<View>(null);
	const fade = useSharedValue(0);
	const pulse = useSharedValue(1);

	useEffect(() => {
		fade.value = withTiming(1, { duration: 500 });
		pulse.value = withRepeat(withSequence(withTiming(0, { duration: 1000 }), withTiming(1, { duration: 1000 })), -1);
	}, [fade, pulse]);

	// Otherwise the Enter key would send the form below once more.
	useEffect(() => holdFocus(overlay.current, button.current, getFocus()), []);

	const backdropStyle = useAnimatedStyle(() => ({
		opacity: interpolate(fade.value, [0, 1], [0, backdropOpacity], Extrapolation.CLAMP)
	}));
	const logoStyle = useAnimatedStyle(() => ({
		transform: [{ scale: interpolate(pulse.value, [0, 0.5, 1], [1, 1.1, 1], Extrapolation.CLAMP) }]
	}));

	return (
		<View ref={overlay} testID={LOADING_TEST_ID} style={styles.overlay}>
			<Pressable
				ref={button}
				testID={LOADING_BUTTON_TEST_ID}
				accessibilityLabel={i18n.t('Loading')}
				aria-busy
				onPress={onPress}
				style={styles.button}
			>
				<Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: backdropColor }, backdropStyle]} />
				<Animated.Image
					testID={LOADING_IMAGE_TEST_ID}
					source={logo}
					resizeMode='contain'
					style={[styles.logo, logoStyle]}
				/>
			</Pressable>
		</View>
	);
}

const logoSide = 40 * pixelDensity();

const styles = StyleSheet.create({
	overlay: { ...StyleSheet.absoluteFill, zIndex: 3 },
	button: { flex: 1, alignItems: 'center', justifyContent: 'center', ...sharedStyles.withoutFocusRing },
	logo: { width: logoSide, height: logoSide }
});
