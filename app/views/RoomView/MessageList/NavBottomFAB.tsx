/*
 * Draws a round button over the lower end corner of its parent, while the parent says that it's
 * visible, and leaves the scrolling to the parent's handler.
 */
import { Pressable, StyleSheet } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';

const EDGE_DISTANCE = 15;

interface NavBottomFABProps {
	visible: boolean;
	onPress(): void;
}

/** The way back to the newest message. */
export function NavBottomFAB({ visible, onPress }: NavBottomFABProps) {
	const { colors } = useTheme();
	// This has to stay below the hook, as React needs the same hooks on every render.
	if (!visible) return null;
	return (
		<Pressable
			onPress={onPress}
			accessibilityRole='button'
			accessibilityLabel={i18n.t('Jump_to_last_message')}
			style={[styles.button, { backgroundColor: colors.surfaceRoom, borderColor: colors.strokeLight }]}
			testID='nav-jump-to-bottom'
		>
			<CustomIcon name='chevron-down' size={36} />
		</Pressable>
	);
}

/**
 * The radius is half of the 50 by 50 size, which makes a circle.
 */
const styles = StyleSheet.create({
	button: {
		position: 'absolute',
		end: EDGE_DISTANCE,
		bottom: EDGE_DISTANCE,
		width: 50,
		height: 50,
		alignItems: 'center',
		justifyContent: 'center',
		borderWidth: 1,
		borderRadius: 25
	}
});
