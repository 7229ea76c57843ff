import { Text } from 'react-native';
import { inPieces } from '@/lib/text';
import { useTheme } from '@/theme/ThemeContext';
import { useMarkdownContext } from '../MarkdownContext';
import styles from '../styles';

export function Plain({ value }: { value: string }) {
	const { colors } = useTheme();
	const { textStyle } = useMarkdownContext();
	return (
		<Text accessibilityLabel={value} style={[styles.plainText, { color: colors.fontDefault }, textStyle]}>
			{inPieces(value)}
		</Text>
	);
}
