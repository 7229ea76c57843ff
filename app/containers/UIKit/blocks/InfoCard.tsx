/*
 * Draws a bordered card from the rows of a block, at most MOST_PIECES of them. Of each row it
 * keeps the text objects and the icons and drops other elements before the parser draws them. A
 * row may wrap only when it holds more than one text.
 */
import { StyleSheet, View } from 'react-native';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { useTheme } from '@/theme/ThemeContext';
import { BlockContext, type PieceProps } from '@/ui-kit';
import { type Block, isTextObject } from '@/ui-kit/pieces';
import { MOST_PIECES } from '@/ui-kit/SurfaceRenderer';

/** What has happened, in a few rows of icons and texts. */
export function InfoCard({ piece: { blockId, rows = [] }, parser }: PieceProps<Block>) {
	// The card has a tint of its own, and a row whose background is 'default' covers it with the
	// lighter surface.
	const { colors } = useTheme();
	return (
		<View style={[styles.card, { borderColor: colors.strokeExtraLight, backgroundColor: colors.surfaceTint }]}>
			{rows.slice(0, MOST_PIECES).map(({ background, elements = [] }, index) => (
				<View
					// biome-ignore lint/suspicious/noArrayIndexKey: rows have no ids.
					key={`${blockId || 'info-card'}-${index}`}
					style={[
						styles.row,
						elements.filter(isTextObject).length > 1 && styles.severalTexts,
						background === 'default' && { backgroundColor: colors.surfaceLight }
					]}
				>
					{parser
						.drawAll(
							elements.filter(item => isTextObject(item) || item.type === 'icon'),
							BlockContext.NONE
						)
						.map(item => (
							<View key={item.key} style={isTextObject((item.props as PieceProps).piece) && styles.text}>
								{item}
							</View>
						))}
				</View>
			))}
		</View>
	);
}

/**
 * The hidden overflow keeps the backgrounds of the rows inside the rounded corners of the card.
 */
const styles = StyleSheet.create({
	card: { borderWidth: hairlineWidth, borderRadius: 4, overflow: 'hidden' },
	// A long text stands beside its icons, not below them.
	row: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 8 },
	severalTexts: { flexWrap: 'wrap' },
	text: { flexShrink: 1 }
});
