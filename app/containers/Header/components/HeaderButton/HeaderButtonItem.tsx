/*
 * The button that header actions are built from: an icon, or a text where there is none, with an
 * optional badge on top. The press, the label for screen readers and the testID belong to the
 * button around it, and the remaining props go to the icon or the text.
 */
import type { ReactNode, Ref } from 'react';
import { StyleSheet, Text, type View } from 'react-native';
import { CustomIcon, type CustomIconProps, type IconName } from '@/containers/CustomIcon';
import { Box } from '@/platform/elements/Box';
import { Pressable, type PressableProps } from '@/platform/elements/Pressable';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/**
 * An icon of 24 with a padding of 6 makes a button of 36, and these 5 on each side widen the area
 * that takes a press to 46.
 */
export const BUTTON_HIT_SLOP = { top: 5, right: 5, bottom: 5, left: 5 };

/** Whatever isn't listed here goes to the icon or the text. */
export interface HeaderButtonItemProps extends Omit<CustomIconProps, 'name' | 'size' | 'onPress' | 'disabled'> {
	/**
	 * Goes before the title, which is then neither shown nor passed on: a button with an icon
	 * needs an accessibilityLabel to have a name.
	 */
	iconName?: IconName;
	/** Shown when there is no icon. */
	title?: string;
	onPress?: () => void;
	disabled?: boolean;
	wayOut?: PressableProps['wayOut'];
	/** Lies over the button's upper corner. */
	badge?: () => ReactNode;
	ref?: Ref<View>;
}

/**
 * The style reaches the icon or the text, not the pressable area, whose padding is fixed.
 */
export function HeaderButtonItem({
	iconName,
	title,
	color,
	onPress,
	disabled = false,
	wayOut,
	accessibilityLabel,
	badge,
	testID,
	ref,
	style,
	...rest
}: HeaderButtonItemProps) {
	const { colors } = useTheme();
	return (
		<Pressable
			ref={ref}
			onPress={onPress}
			wayOut={wayOut}
			disabled={disabled}
			hitSlop={BUTTON_HIT_SLOP}
			android_ripple={{ color: colors.surfaceSelected, borderless: true }}
			accessibilityRole='button'
			accessibilityLabel={accessibilityLabel}
			testID={testID}
			style={styles.button}
		>
			<Box style={disabled && styles.disabled}>
				{iconName ? (
					<CustomIcon {...rest} name={iconName} size={24} color={color} style={style} />
				) : (
					<Text {...rest} style={[styles.title, { color: color ?? colors.fontDefault }, style]}>
						{title}
					</Text>
				)}
				{badge?.()}
			</Box>
		</Pressable>
	);
}

/**
 * The faded style sits on the box around both content and badge, so a disabled button's badge
 * fades with it.
 */
const styles = StyleSheet.create({
	button: { padding: 6 },
	disabled: { opacity: 0.5 },
	title: { ...sharedStyles.textRegular, fontSize: 14 }
});
