/*
 * Draws a block of code as a box with one text for each line. A node that is no code line is
 * passed over, so it costs only itself and not the block.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { CodeLine as CodeLineNode, PlainText } from '@/lib/messageParser/nodes';
import { useTheme } from '@/theme/ThemeContext';
import { placed, textOf } from '../nodes';
import styles from '../styles';

export function Code({ value }: { value?: readonly CodeLineNode[] }) {
	const { colors } = useTheme();
	const box = { backgroundColor: colors.surfaceNeutral, borderColor: colors.strokeLight };
	return (
		<View style={[styles.codeBlock, ownStyles.box, box]}>
			{placed(value).map(({ key, node }) =>
				node.type === 'CODE_LINE' ? <CodeLine key={key} value={node.value} /> : null
			)}
		</View>
	);
}

export function CodeLine({ value }: { value: PlainText }) {
	const { colors } = useTheme();
	// The value is checked although its type promises it: a line without one is left out instead
	// of ending in an error.
	if (value?.type !== 'PLAIN_TEXT') return null;
	return <Text style={[styles.codeBlockText, ownStyles.line, { color: colors.fontDefault }]}>{textOf(value)}</Text>;
}

const ownStyles = StyleSheet.create({
	box: { padding: 4 },
	// An empty line takes its place, too.
	line: { minHeight: styles.codeBlockText.lineHeight }
});
