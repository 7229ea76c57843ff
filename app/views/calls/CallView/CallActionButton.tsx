/*
 * Draws one control of a call: a square button with an icon, and its label beneath. The variant
 * picks the colours, the font scale sets the width of the cell around both, and a press gives
 * haptic feedback before it runs the caller's handler.
 */
import { StyleSheet, Text, View } from 'react-native';
import { CustomIcon, type IconName } from '@/containers/CustomIcon';
import { Pressable } from '@/platform/elements/Pressable';
import { impact } from '@/platform/haptics';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export interface CallActionButtonProps {
	icon: IconName;
	label: string;
	onPress: () => void;
	variant?: 'default' | 'active' | 'danger';
	disabled?: boolean;
	testID: string;
}

export function CallActionButton({
	icon,
	label,
	onPress,
	variant = 'default',
	disabled = false,
	testID
}: CallActionButtonProps) {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	// In this order: the icon's colour, the ground at rest, the ground while pressed. An active
	// button rests on the same ground as a default one, and only its icon and its pressed ground
	// differ. A new variant needs a row here too.
	const [color, background, whilePressed] = {
		default: [
			colors.buttonFontSecondary,
			colors.buttonBackgroundSecondaryDefault,
			colors.buttonBackgroundSecondaryPress
		],
		active: [colors.fontDanger, colors.buttonBackgroundSecondaryDefault, colors.buttonBackgroundSecondaryDangerPress],
		danger: [colors.buttonFontDanger, colors.buttonBackgroundDangerDefault, colors.buttonBackgroundDangerPress]
	}[variant];
	// The cell grows with the user's font size: at a scale of 1.5 it is 96 × 1.5 = 144 wide. The
	// text is hidden from screen readers since the button already carries the same label.
	return (
		<View style={[styles.cell, { width: CELL_WIDTH * fontScale }]}>
			<Pressable
				onPress={() => {
					impact();
					onPress();
				}}
				disabled={disabled}
				accessibilityRole='button'
				accessibilityLabel={label}
				testID={testID}
				style={({ pressed }) => [
					styles.button,
					{ backgroundColor: pressed ? whilePressed : background },
					disabled && styles.disabled
				]}
			>
				<CustomIcon name={icon} size={32} color={color} />
			</Pressable>
			<Text aria-hidden numberOfLines={1} style={[styles.label, { color: colors.fontDefault }]}>
				{label}
			</Text>
		</View>
	);
}

/** Half of the room between the buttons on either side, for texts that are longer than a button. */
const CELL_WIDTH = 96;

const styles = StyleSheet.create({
	cell: { flexShrink: 1, alignItems: 'center', gap: 8, overflow: 'hidden' },
	button: { width: 64, height: 64, alignItems: 'center', justifyContent: 'center', borderRadius: 8 },
	disabled: { opacity: 0.5 },
	label: { ...sharedStyles.textRegular, fontSize: 12 }
});
