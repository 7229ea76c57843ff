/*
 * Lays out the elements of a block in wrapping rows and holds back those after the fifth until the
 * user asks for them. The parser draws all of them at once, and the later ones stay mounted in a
 * hidden Activity. Pressing the button moves the state from 'first' to 'all now', which reveals
 * them and lets the layout effect hand them the focus.
 */
import { Activity, type ReactElement, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import i18n from '@/i18n';
import { lendFocus } from '@/platform/input/pageFocus';
import sharedStyles from '@/theme/sharedStyles';
import { BlockElementType, type PieceProps } from '@/ui-kit';
import type { Block } from '@/ui-kit/pieces';
import { UIKitButton } from '../elements/UIKitButton';

const SHOWN = 5;

/** Of many elements the user sees the first ones, until they want to see all. */
export function Actions({ piece, parser }: PieceProps<Block>) {
	const { elements = [] } = piece;
	// Five elements start as 'all', six as 'first'. 'all' never moves the focus, as no button has
	// gone; only 'all now' does.
	const [shown, show] = useState<'first' | 'all' | 'all now'>(elements.length > SHOWN ? 'first' : 'all');
	const rest = useRef<View>(null);
	// The button that had the focus has gone.
	useLayoutEffect(() => (shown === 'all now' ? lendFocus(rest.current, rest.current, null) : undefined), [shown]);

	// The rows are cut from what was drawn, while the state starts from the number of elements, so
	// the button also checks that more than five were drawn.
	const drawn = parser.renderActions(elements);
	return (
		<View style={styles.block}>
			<View style={styles.row}>{drawn.slice(0, SHOWN).map(place)}</View>
			{drawn.length > SHOWN && (
				<Activity mode={shown === 'first' ? 'hidden' : 'visible'}>
					<View ref={rest} tabIndex={-1} style={[styles.row, sharedStyles.withoutFocusRing]}>
						{drawn.slice(SHOWN).map(place)}
					</View>
				</Activity>
			)}
			{shown === 'first' && drawn.length > SHOWN && (
				<UIKitButton title={i18n.t('Show_more')} onPress={() => show('all now')} />
			)}
		</View>
	);
}

/**
 * These keep their own width and share a line; an element of another type takes the whole width.
 */
const NARROW: readonly string[] = [BlockElementType.BUTTON, BlockElementType.OVERFLOW, BlockElementType.ICON_BUTTON];

/** Buttons stand side by side, fields have a line of their own. */
const place = (element: ReactElement) => (
	<View
		key={element.key}
		style={NARROW.includes((element.props as PieceProps).piece.type) ? styles.narrow : styles.wide}
	>
		{element}
	</View>
);

const styles = StyleSheet.create({
	block: { gap: 8, marginBottom: 8 },
	row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
	narrow: { maxWidth: '100%' },
	wide: { width: '100%' }
});
