import type { Ref } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { useTheme } from '@/theme/ThemeContext';

/** The card on which somebody's call shows, above whatever the user is doing. */
export function CallBanner({ style, ...rest }: ViewProps & { ref?: Ref<View> }) {
	const { colors } = useTheme();
	return (
		<View
			{...rest}
			style={[styles.card, { backgroundColor: colors.surfaceLight, borderColor: colors.strokeLight }, style]}
		/>
	);
}

const styles = StyleSheet.create({
	card: { padding: 12, borderWidth: 1, borderRadius: 12, boxShadow: '0 4px 16px rgba(0, 0, 0, 0.25)' }
});
