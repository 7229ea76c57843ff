import { Text } from 'react-native';
import type { PlainText } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { textOf } from '../nodes';
import styles from '../styles';

export function InlineCode({ value }: { value: PlainText }) {
	const { colors } = useTheme();
	const box = {
		color: colors.fontDefault,
		backgroundColor: colors.surfaceNeutral,
		borderColor: colors.strokeLight
	};
	return <Text style={[styles.codeInline, box]}>{value?.type === 'PLAIN_TEXT' ? textOf(value) : null}</Text>;
}
