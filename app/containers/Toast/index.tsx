/*
 * Listens for messages and shows each as a short-lived box or, if the stored preference says so,
 * as a dialog. Every mounted host hears every message, but only the last in the shared list acts
 * on it, so nothing appears twice. When that host unmounts, the one before it takes over.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { useUserPreferences } from '@/database/useUserPreferences';
import EventEmitter from '@/lib/signals/EventEmitter';
import { LISTENER } from '@/lib/signals/toast';
import { ALERT_DISPLAY_TYPE_PREFERENCES_KEY } from '@/lib/storageKeys';
import { isBrowserTest } from '@/platform/testDoubles';
import { alert } from '@/platform/window/alert';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** The hosts in the order they were mounted. The last one lies above the others and shows every message. */
const hosts: symbol[] = [];

/** Shows short messages. There is one for the app, and one more in each modal that has messages of its own. */
export function Toast() {
	const { theme, colors } = useTheme();
	// An object and not the bare text: the same message sent again is then a new state, which
	// restarts the timer.
	const [toast, setToast] = useState<{ message: string }>();
	const host = useHost();
	const [displayType] = useUserPreferences(ALERT_DISPLAY_TYPE_PREFERENCES_KEY, 'TOAST');
	const duration = isBrowserTest() ? 5000 : 1000;

	useEffect(
		() =>
			EventEmitter.on(LISTENER, ({ message }) => {
				// Looked up when the message arrives, since hosts may have come or gone after this
				// one subscribed.
				if (hosts.at(-1) !== host) return;
				if (displayType === 'DIALOG') alert(message);
				else setToast({ message });
			}),
		[host, displayType]
	);

	// A new message first clears the timer of the one before. With 1000 ms, messages at 0 and 900
	// leave the box up until 1900.
	useEffect(() => {
		if (!toast) return;
		const timer = setTimeout(() => setToast(undefined), duration);
		return () => clearTimeout(timer);
	}, [toast, duration]);

	return (
		<View style={styles.host} aria-live='polite'>
			{toast && (
				<Animated.View style={[boxStyles.box, { backgroundColor: colors.surfaceDark }]}>
					<Text style={[styles.text, { color: theme === 'light' ? colors.fontWhite : colors.fontPureBlack }]}>
						{toast.message}
					</Text>
				</Animated.View>
			)}
		</View>
	);
}

function useHost(): symbol {
	// The initializer runs once per mounted host, so the symbol stays the same through all
	// renders.
	const [host] = useState(() => Symbol('toast host'));
	useEffect(() => {
		hosts.push(host);
		return () => {
			// Hosts needn't leave in reverse order, so this one is looked up: if b leaves a, b, c,
			// then c is still the last.
			hosts.splice(hosts.indexOf(host), 1);
		};
	}, [host]);
	return host;
}

/**
 * The host covers its whole parent to centre the box, so it must let touches through to what lies
 * below.
 */
const styles = StyleSheet.create({
	host: {
		...StyleSheet.absoluteFill,
		zIndex: 2,
		alignItems: 'center',
		justifyContent: 'center',
		pointerEvents: 'none'
	},
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 14 }
});

/**
 * The box fades in from 0 to 0.9 within 150 ms. It has no animation for leaving and goes at once.
 */
const boxStyles = css.create({
	box: { maxWidth: 300, padding: 10, opacity: 0.9, animationName: { from: { opacity: 0 } }, animationDuration: 150 }
});
