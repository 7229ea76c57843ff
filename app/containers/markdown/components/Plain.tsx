import { Text } from 'react-native';
import { useTheme } from '@/theme/ThemeContext';
import { useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';

/** A run of text. It needs an element of its own only where a style lies over that of the text around. */
export function Plain({ value }: { value: string }) {
	const { colors } = useTheme();
	const { textStyle } = useMarkdownContext();
	if (!textStyle) return value;
	return (
		<Text accessibilityLabel={value} style={[styles.plainText, { color: colors.fontDefault }, textStyle]}>
			{value}
		</Text>
	);
}
