/*
 * Draws a small label with an optional picture in front and a close icon behind. Whether onPress
 * is given decides three things together: the button role, whether the chip can be pressed, and
 * the icon.
 */
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import Avatar from '@/containers/Avatar';
import { CustomIcon } from '@/containers/CustomIcon';
import { Pressable } from '@/platform/elements/Pressable';
import { pressedBySpaceKey } from '@/platform/input/spaceKey';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** What the text may take at its usual size, unless the chip has the whole width. */
const TEXT_WIDTH = 110;

interface ChipProps {
	text: string;
	/** The name whose picture it shows. */
	avatar?: string;
	/** Takes the chip away. */
	onPress?: () => void;
	/**
	 * Drops the text's own limit; the chip still can't grow wider than its parent.
	 */
	fullWidth?: boolean;
	/**
	 * Comes last in the list, so a background set here also hides the pressed color.
	 */
	style?: StyleProp<ViewStyle>;
	testID?: string;
}

/** Somebody or something that the user has picked. */
export function Chip({ text, avatar, onPress, fullWidth = false, style, testID }: ChipProps) {
	const { colors } = useTheme();
	// The limit grows with the user's font size, so about as many letters fit: at a scale of 1.5
	// it is 110 * 1.5 = 165.
	const { fontScale } = useResponsiveLayout();
	return (
		<Pressable
			testID={testID}
			accessibilityRole={onPress ? 'button' : undefined}
			{...pressedBySpaceKey}
			onPress={onPress}
			disabled={!onPress}
			android_ripple={{ color: colors.surfaceNeutral }}
			style={({ pressed }) => [
				styles.chip,
				{ backgroundColor: pressed ? colors.surfaceNeutral : colors.buttonBackgroundSecondaryDefault },
				style
			]}
		>
			{!!avatar && <Avatar text={avatar} size={28} accessible={false} />}
			<View style={[styles.textBox, !fullWidth && { maxWidth: TEXT_WIDTH * fontScale }]}>
				<Text numberOfLines={1} style={[styles.text, { color: colors.fontDefault }]}>
					{text}
				</Text>
			</View>
			{onPress && <CustomIcon name='close' size={16} />}
		</Pressable>
	);
}

/**
 * Because the text box may shrink, a long text is cut before the picture or the close icon is
 * pushed out.
 */
const styles = StyleSheet.create({
	chip: {
		flexDirection: 'row',
		alignItems: 'center',
		alignSelf: 'flex-start',
		maxWidth: '100%',
		gap: 8,
		paddingHorizontal: 8,
		paddingVertical: 4,
		borderRadius: 4
	},
	textBox: { flexShrink: 1 },
	text: { ...sharedStyles.textMedium, fontSize: 16 }
});
