/*
 * Draws a pressable button whose colors come from its type, its state and the caller's overrides.
 * The type picks a look from the theme, and being disabled or loading then switches to that look's
 * disabled colors. Styles are merged in order, so the caller's style and styleText come last and
 * win.
 */
import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { RectButton, type RectButtonProps } from '@/containers/Touch/RectButton';
import type { ThemeColors } from '@/theme/colors';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export interface ButtonProps extends Omit<RectButtonProps, 'children' | 'style'> {
	title: string;
	type?: 'primary' | 'secondary';
	disabled?: boolean;
	/** Shows a spinner in place of the title and takes no press meanwhile. */
	loading?: boolean;
	/**
	 * Also sets the title to size 12, because smallTitle comes after fontSize in the style list.
	 */
	small?: boolean;
	/** Counts for the normal size only. */
	fontSize?: number;
	/**
	 * Gives way to the theme's disabled background while the button is unavailable. The whole
	 * button is then faded to 0.3 as well, which doesn't happen without a custom color.
	 */
	backgroundColor?: string;
	color?: string;
	style?: StyleProp<ViewStyle>;
	styleText?: StyleProp<TextStyle>;
}

/**
 * What is left in rest is spread after the defaults, so a caller's accessibilityLabel takes the
 * place of the title.
 */
export function Button({
	title,
	type = 'primary',
	disabled = false,
	loading = false,
	small = false,
	fontSize = 16,
	backgroundColor,
	color,
	style,
	styleText,
	...rest
}: ButtonProps) {
	const { colors } = useTheme();
	// Loading blocks presses just as disabled does, so a second press can't start the same work
	// again while the spinner shows.
	const unavailable = disabled || loading;
	const look = type === 'primary' ? primaryLook(colors) : secondaryLook(colors);
	// A custom color is ignored while unavailable: a yellow title turns to the look's
	// disabledTitle and comes back afterwards.
	const titleColor = unavailable ? look.disabledTitle : (color ?? look.title);

	return (
		<RectButton
			enabled={!unavailable}
			accessibilityLabel={title}
			aria-busy={loading}
			{...rest}
			style={[
				small ? styles.small : styles.normal,
				styles.button,
				{ backgroundColor: unavailable ? look.disabledBackground : (backgroundColor ?? look.background) },
				unavailable && backgroundColor ? styles.faded : null,
				style
			]}
		>
			{loading ? (
				<VQActivityIndicator color={look.disabledTitle} style={styles.spinner} />
			) : (
				<Text style={[{ color: titleColor, fontSize }, small ? styles.smallTitle : styles.normalTitle, styleText]}>
					{title}
				</Text>
			)}
		</RectButton>
	);
}

/**
 * A function of the colors rather than a constant, so that the look follows a change of theme.
 */
const primaryLook = (colors: ThemeColors) => ({
	background: colors.buttonBackgroundPrimaryDefault,
	disabledBackground: colors.buttonBackgroundPrimaryDisabled,
	title: colors.fontWhite,
	// In light themes white can't be read on this pale blue.
	disabledTitle: colors.fontInfo
});

const secondaryLook = (colors: ThemeColors) => ({
	background: colors.buttonBackgroundSecondaryDefault,
	disabledBackground: colors.buttonBackgroundSecondaryDisabled,
	title: colors.fontDefault,
	disabledTitle: colors.fontHint
});

/**
 * Margin and corners are shared by both sizes, and only the padding and alignment differ.
 */
const styles = StyleSheet.create({
	normal: { paddingVertical: 14, paddingHorizontal: 16, justifyContent: 'center' },
	small: { paddingVertical: 8, paddingHorizontal: 12, alignSelf: 'center' },
	button: { marginBottom: 12, borderRadius: 4 },
	faded: { opacity: 0.3 },
	normalTitle: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter },
	smallTitle: { ...sharedStyles.textBold, ...sharedStyles.textAlignCenter, fontSize: 12, lineHeight: 18 },
	spinner: { padding: 0 }
});
