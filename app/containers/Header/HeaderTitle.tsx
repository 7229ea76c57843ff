import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { type RefObject, useEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useIsAccessibilityNavigationEnabled } from '@/helpers/accessibilityNavigation';
import { focusForScreenReader } from '@/platform/accessibility';
import { isFocusUnused } from '@/platform/input/pageFocus';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export function HeaderTitle({ headerTitle }: Pick<NativeStackNavigationOptions, 'headerTitle'>) {
	if (!headerTitle) return null;
	return typeof headerTitle === 'function' ? <OwnTitle title={headerTitle} /> : <Title>{headerTitle}</Title>;
}

function OwnTitle({ title }: { title: Exclude<NativeStackNavigationOptions['headerTitle'], string | undefined> }) {
	const { colors } = useTheme();
	return title({ children: '', tintColor: colors.fontTitlesLabels });
}

function Title({ children }: { children: string }) {
	const { colors } = useTheme();
	const ref = useInitialFocus();
	return (
		<Text ref={ref} role='heading' numberOfLines={1} style={[styles.title, { color: colors.fontTitlesLabels }]}>
			{children}
		</Text>
	);
}

/** In milliseconds. By then the screen before is out of the way, and a field of this one has taken the focus if it wants it. */
const TIME_TO_SETTLE = 300;

/** Whoever doesn't see the new screen hears which one it is. */
function useInitialFocus(): RefObject<Text | null> {
	const ref = useRef<Text>(null);
	const isNeeded = useIsAccessibilityNavigationEnabled();
	useEffect(() => {
		if (!isNeeded) return undefined;
		const timer = setTimeout(() => isFocusUnused() && focusForScreenReader(ref.current), TIME_TO_SETTLE);
		return () => clearTimeout(timer);
	}, [isNeeded]);
	return ref;
}

const styles = StyleSheet.create({
	// Some scripts reach out of their line, and a single line is cut off at its box.
	title: { ...sharedStyles.textBold, flex: 1, fontSize: 18, lineHeight: 24, paddingVertical: 10 }
});
