/*
 * Fills the room it is given with a view that avoids the keyboard, in the theme's room colour
 * unless another is passed; the caller's style comes last and so wins over both the background and
 * the flex.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { KeyboardAvoidingView } from '@/platform/input/KeyboardAvoidingView';
import { useTheme } from '@/theme/ThemeContext';

interface KeyboardViewProps {
	backgroundColor?: string;
	children: ReactNode;
	style?: StyleProp<ViewStyle>;
}

/** A whole screen that keeps what it holds above the keyboard. */
export function KeyboardView({ backgroundColor, children, style }: KeyboardViewProps) {
	const { colors } = useTheme();
	return (
		<KeyboardAvoidingView style={[styles.view, { backgroundColor: backgroundColor ?? colors.surfaceRoom }, style]}>
			{children}
		</KeyboardAvoidingView>
	);
}

const styles = StyleSheet.create({ view: { flex: 1 } });
