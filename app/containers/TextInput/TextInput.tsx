/*
 * Gives the platform's text input the theme's colours, a matching keyboard and the alignment of
 * the layout direction. Other props come last and replace the defaults; only the alignment can't
 * be changed through `style`.
 */
import { TextInput as PlatformTextInput, type TextInputProps } from '@/platform/elements/TextInput';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';

export type { TextInputProps } from '@/platform/elements/TextInput';

/**
 * Read once, when the module loads, and not again on a render.
 */
const textAlign = isLayoutRTL() ? 'right' : 'auto';

export function TextInput({ style, ...rest }: TextInputProps) {
	const { theme, colors } = useTheme();
	return (
		<PlatformTextInput
			style={[{ color: colors.fontTitlesLabels }, style, { textAlign }]}
			placeholderTextColor={colors.fontSecondaryInfo}
			keyboardAppearance={theme === 'light' ? 'light' : 'dark'}
			{...rest}
		/>
	);
}
