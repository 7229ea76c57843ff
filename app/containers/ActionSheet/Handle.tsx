/*
 * Draws the bar at the top of the sheet as a labelled button, which gives keyboard and screen
 * reader users a way to close it.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { RectButton } from '@/containers/Touch/RectButton';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';

interface HandleProps {
	onPress: () => void;
	/** Where the focus goes when the sheet opens. */
	ref?: Ref<View>;
}

export function Handle({ onPress, ref }: HandleProps) {
	const { colors } = useTheme();
	return (
		<RectButton
			ref={ref}
			testID='action-sheet-handle'
			accessibilityLabel={i18n.t('A11y_close_action_sheet')}
			accessibilityHint={i18n.t('A11y_close_action_sheet_hint')}
			onPress={onPress}
			style={styles.button}
		>
			<View style={[styles.bar, { backgroundColor: colors.fontSecondaryInfo }]} />
		</RectButton>
	);
}

/**
 * The heights add up to `HANDLE_HEIGHT` in `detents.ts`: 4 for the bar, 8 above and below it, and
 * 8 of padding make 28. Change them together.
 */
const styles = StyleSheet.create({
	button: { alignItems: 'center', alignSelf: 'center', paddingBottom: 8 },
	bar: { width: 40, height: 4, margin: 8, borderRadius: 4 }
});
