/*
 * Draws a text, further texts below it and at most one accessory. An image or an overflow menu
 * stands beside the texts; any other accessory goes below them.
 */
import { StyleSheet, View } from 'react-native';
import type { PieceProps } from '@/ui-kit';
import type { Block } from '@/ui-kit/pieces';

/** A text, some further ones, and one element that belongs to them. */
export function Section({ piece, parser }: PieceProps<Block>) {
	const { text, fields = [], accessory } = piece;
	// Without an accessory this is false, and the texts stand in a plain column.
	const isBeside = accessory?.type === 'image' || accessory?.type === 'overflow';
	return (
		<View style={[styles.section, isBeside ? styles.row : styles.column]}>
			{(!!text || fields.length > 0) && (
				<View style={[styles.texts, isBeside && styles.beside]}>
					{parser.text(text)}
					{fields.length > 0 && <View style={styles.fields}>{parser.renderTexts(fields)}</View>}
				</View>
			)}
			{accessory && parser.renderAccessories(accessory)}
		</View>
	);
}

/**
 * In a row the texts take the width that the accessory leaves, by flex: 1.
 */
const styles = StyleSheet.create({
	section: { marginBottom: 8 },
	row: { flexDirection: 'row', gap: 8 },
	column: { justifyContent: 'center' },
	texts: { paddingVertical: 4 },
	beside: { flex: 1 },
	fields: { gap: 12, marginVertical: 6 }
});
