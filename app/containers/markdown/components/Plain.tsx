import { Text } from 'react-native';
import { useTheme } from '@/theme/ThemeContext';
import { useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';

export function Plain({ value }: { value: string }) {
	const { colors } = useTheme();
	const { textStyle } = useMarkdownContext();
	return (
		<Text accessibilityLabel={value} style={[styles.plainText, { color: colors.fontDefault }, textStyle]}>
			{value}
		</Text>
	);
}
