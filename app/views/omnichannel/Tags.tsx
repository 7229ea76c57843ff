import { StyleSheet, Text, View } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/** On one line, cut off at its end, or on as many as they need. */
export function Tags({ tags, isLine = false }: { tags: readonly string[]; isLine?: boolean }) {
	const { colors } = useTheme();
	if (!tags.length) return null;
	return (
		<View style={[styles.tags, isLine ? styles.line : styles.lines]}>
			{tags.map((tag, index) => (
				// biome-ignore lint/suspicious/noArrayIndexKey: some stand there twice.
				<View key={index} style={[styles.tag, { backgroundColor: colors.surfaceNeutral }]}>
					<Text numberOfLines={1} style={[styles.text, { color: colors.fontDefault }]}>
						{tag}
					</Text>
				</View>
			))}
		</View>
	);
}

const styles = StyleSheet.create({
	tags: { flexDirection: 'row', gap: 4, pointerEvents: 'none' },
	line: { overflow: 'hidden' },
	lines: { flexWrap: 'wrap' },
	tag: { justifyContent: 'center', minHeight: 16, paddingHorizontal: 4, borderRadius: 4 },
	text: { ...sharedStyles.textRegular, fontSize: 12 }
});
