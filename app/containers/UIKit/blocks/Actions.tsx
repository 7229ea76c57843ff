import { Activity, type ReactElement, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import i18n from '@/i18n';
import { BlockElementType, type PieceProps } from '@/ui-kit';
import type { Block } from '@/ui-kit/pieces';
import { UIKitButton } from '../elements/UIKitButton';

const SHOWN = 5;

/** Of many elements the user sees the first ones, until they want to see all. */
export function Actions({ piece, parser }: PieceProps<Block>) {
	const { blockId, appId, elements = [] } = piece;
	const [isCollapsed, setIsCollapsed] = useState(elements.length > SHOWN);
	const drawn = parser.renderActions(elements.map(element => ({ blockId, appId, ...element })));
	return (
		<View style={styles.block}>
			<View style={styles.row}>{drawn.slice(0, SHOWN).map(place)}</View>
			{drawn.length > SHOWN && (
				<Activity mode={isCollapsed ? 'hidden' : 'visible'}>
					<View style={styles.row}>{drawn.slice(SHOWN).map(place)}</View>
				</Activity>
			)}
			{isCollapsed && <UIKitButton title={i18n.t('Show_more')} onPress={() => setIsCollapsed(false)} />}
		</View>
	);
}

const NARROW: readonly string[] = [BlockElementType.BUTTON, BlockElementType.OVERFLOW, BlockElementType.ICON_BUTTON];

/** Buttons stand side by side, fields have a line of their own. */
const place = (element: ReactElement) => (
	<View key={element.key} style={!NARROW.includes((element.props as PieceProps).piece.type) && styles.wide}>
		{element}
	</View>
);

const styles = StyleSheet.create({
	block: { gap: 8, marginBottom: 8 },
	row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
	wide: { width: '100%' }
});
