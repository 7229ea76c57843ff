/*
 * Draws the elements of a block in one centred row, in the order in which the parser returns them.
 * With two or more text objects the row may wrap; with a single one the text shrinks instead and
 * stays beside its pictures.
 */
import { StyleSheet, View } from 'react-native';
import type { PieceProps } from '@/ui-kit';
import { type Block, isTextObject } from '@/ui-kit/pieces';

/** A line of remarks and small pictures. */
export const Context = ({ piece: { elements = [] }, parser }: PieceProps<Block>) => (
	<View style={[styles.line, elements.filter(isTextObject).length > 1 && styles.severalTexts]}>
		{parser.renderContext(elements).map(item => (
			<View key={item.key} style={(item.props as PieceProps).piece.type !== 'image' && styles.text}>
				{item}
			</View>
		))}
	</View>
);

const styles = StyleSheet.create({
	line: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 36 },
	severalTexts: { flexWrap: 'wrap' },
	// Long ones make room for the pictures.
	text: { flexShrink: 1 }
});
