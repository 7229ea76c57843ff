import { useCallback, useEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';
import { isSharing } from '@/flows/rootState';
import { getTestDouble } from '@/platform/testDoubles';
import { hideBootSplash } from '@/platform/window/bootSplash';
import logo from '@/static/images/splash_logo.png';
import { useAppSelector } from '@/store/useAppSelector';
import { getTheme, initialTheme } from '@/theme/preferences';

/** The splash stays at least this long, so that the logo has come up. */
const SHOWN_FOR = getTestDouble<{ shownFor: number }>('splash')?.shownFor ?? 3000;
const FADE_OUT = 400;

const backgrounds = { light: '#FFFFFF', dark: '#1F2329', black: '#000000' };
const backgroundColor = backgrounds[getTheme(initialTheme())];

/**
 * Takes over from the system's static splash and lies above the app until that has settled what to show. Lists draw no
 * further rows during an interaction, so the animations here are none: the app below gets ready meanwhile.
 */
export function AnimatedSplashScreen({ onComplete }: { onComplete: () => void }) {
	const ready = useAppSelector(state => state.app.ready);
	const isForSharing = useAppSelector(isSharing);
	const [mountTime] = useState(Date.now);
	const [overlayOpacity] = useState(() => new Animated.Value(1));
	const [logoOpacity] = useState(() => new Animated.Value(0));
	const bootSplashHidden = useRef(false);
	const fadingOut = useRef(false);

	const takeOver = useCallback(() => {
		if (bootSplashHidden.current) return;
		bootSplashHidden.current = true;
		hideBootSplash({ fade: false });
	}, []);

	useEffect(() => {
		Animated.timing(logoOpacity, {
			toValue: 1,
			duration: SHOWN_FOR,
			easing: Easing.out(Easing.cubic),
			useNativeDriver: true,
			isInteraction: false
		}).start();
	}, [logoOpacity]);

	useEffect(() => {
		// A user who shares something is in the middle of another app and shouldn't wait for a logo.
		if (!isForSharing) return;
		takeOver();
		onComplete();
	}, [isForSharing, takeOver, onComplete]);

	useEffect(() => {
		if (!ready || fadingOut.current) return;
		const timer = setTimeout(
			() => {
				fadingOut.current = true;
				Animated.timing(overlayOpacity, {
					toValue: 0,
					duration: FADE_OUT,
					useNativeDriver: true,
					isInteraction: false
				}).start(({ finished }) => {
					if (finished) onComplete();
				});
			},
			Math.max(0, mountTime + SHOWN_FOR - Date.now())
		);
		return () => clearTimeout(timer);
	}, [ready, mountTime, overlayOpacity, onComplete]);

	return (
		<Animated.View testID='splash' style={[styles.overlay, { opacity: overlayOpacity }]} onLayout={takeOver}>
			<Animated.View style={{ opacity: logoOpacity }}>
				<Animated.Image source={logo} resizeMode='contain' style={styles.logo} />
			</Animated.View>
		</Animated.View>
	);
}

const styles = StyleSheet.create({
	overlay: {
		...StyleSheet.absoluteFill,
		zIndex: 999,
		alignItems: 'center',
		justifyContent: 'center',
		backgroundColor,
		pointerEvents: 'none'
	},
	logo: { width: 200, height: 200, borderRadius: 40 }
});
