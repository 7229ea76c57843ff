/*
 * Draws code within a line in a box of its own, written from left to right whatever the direction
 * of the text around, and nothing at all if the value is lacking or isn't plain text.
 */
import { Text } from 'react-native';
import type { PlainText } from '@/lib/messageParser/nodes';
import { leftToRight } from '@/platform/elements/leftToRight';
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
	if (value?.type !== 'PLAIN_TEXT') return null;
	return <Text {...leftToRight(textOf(value))} style={[styles.codeInline, box]} />;
}
