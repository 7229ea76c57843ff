import type { Ref } from 'react';
import { TextInput as PlatformTextInput, type TextInputProps as PlatformTextInputProps } from 'react-native';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';

export interface TextInputProps extends PlatformTextInputProps {
	ref?: Ref<PlatformTextInput>;
}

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
