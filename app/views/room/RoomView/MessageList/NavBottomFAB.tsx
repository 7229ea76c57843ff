/*
 * Draws a round button that floats in the lower corner of its container and calls back when
 * pressed; whether it shows is up to the parent.
 */
import { StyleSheet, View } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { Pressable } from '@/platform/elements/Pressable';
import { keepsFocus } from '@/platform/input/keepFocus';
import { useTheme } from '@/theme/ThemeContext';

/**
 * Used for the bottom and for the end side, which is the left one in right-to-left layouts.
 */
const EDGE_DISTANCE = 15;

interface NavBottomFABProps {
	visible: boolean;
	onPress(): void;
}

/** The way back to the newest message. */
export function NavBottomFAB({ visible, onPress }: NavBottomFABProps) {
	const { colors } = useTheme();
	if (!visible) return null;
	return (
		<View {...keepsFocus} style={styles.place}>
			<Pressable
				onPress={onPress}
				accessibilityRole='button'
				accessibilityLabel={i18n.t('Jump_to_last_message')}
				style={[styles.button, { backgroundColor: colors.surfaceRoom, borderColor: colors.strokeLight }]}
				testID='nav-jump-to-bottom'
			>
				<CustomIcon name='chevron-down' size={36} />
			</Pressable>
		</View>
	);
}

/**
 * Placed absolutely, so it takes no space from the list. A radius of 25 on a 50 wide square gives
 * a circle.
 */
const styles = StyleSheet.create({
	place: { position: 'absolute', end: EDGE_DISTANCE, bottom: EDGE_DISTANCE },
	button: {
		width: 50,
		height: 50,
		alignItems: 'center',
		justifyContent: 'center',
		borderWidth: 1,
		borderRadius: 25
	}
});
