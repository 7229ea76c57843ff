/*
 * Draws a form field from top to bottom: label, description, the element itself, its error and a
 * hint. Input passes on only pieces that have an element, and Field does the rest. Field reads the
 * element's error, reports where the field stands under the element's entry id, and hands the
 * label down by context as the field's name.
 */
import { useContext } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { beginningOf, LONGEST_TITLE } from '@/lib/text';
import { ownSide } from '@/platform/window/readingSide';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { BlockContext, type PieceProps } from '@/ui-kit';
import { type Block, type KitElement, textParser } from '@/ui-kit/pieces';
import { entryId, FieldNameContext, KitContext } from '../KitContext';
import { useBlockContext } from '../useBlockContext';

/** One field of a form, with all that belongs to it. */
export function Input({ piece, parser }: PieceProps<Block>) {
	// The hooks of Field need an element, so the check stands here, before any of them runs.
	const { element } = piece;
	return element ? <Field piece={piece} parser={parser} element={element} /> : null;
}

interface FieldProps extends Pick<PieceProps<Block>, 'piece' | 'parser'> {
	element: KitElement;
}

function Field({ piece, parser, element }: FieldProps) {
	const { colors } = useTheme();
	const { place } = useContext(KitContext);
	// The error is looked up by the element, not by the block around it.
	const [{ error }] = useBlockContext(element, BlockContext.FORM);
	// All three are cut to the same length, and each is drawn only if some text is left.
	const [label, description, hint] = [piece.label, piece.description, piece.hint].map(text =>
		beginningOf(textParser([text]), LONGEST_TITLE)
	);
	return (
		<View style={styles.field} onLayout={({ nativeEvent }) => place?.(entryId(element), nativeEvent.layout.y)}>
			{!!label && (
				// The field itself speaks it.
				<Text aria-hidden style={[styles.label, { color: error ? colors.fontDanger : colors.fontTitlesLabels }]}>
					{label}
				</Text>
			)}
			{!!description && <Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{description}</Text>}
			<FieldNameContext value={label ?? ''}>{parser.renderInputs(element)}</FieldNameContext>
			{!!error && (
				<Text style={[styles.text, styles.error, { color: colors.fontDanger }]}>
					{beginningOf(error, LONGEST_TITLE)}
				</Text>
			)}
			{!!hint && <Text style={[styles.text, { color: colors.fontSecondaryInfo }]}>{hint}</Text>}
		</View>
	);
}

/**
 * The error style comes after the text style where both are used, so its centring wins over
 * ownSide.
 */
const styles = StyleSheet.create({
	field: { gap: 4, marginBottom: 16 },
	label: { ...sharedStyles.textSemibold, fontSize: 14, textAlign: ownSide },
	text: { ...sharedStyles.textRegular, fontSize: 14, textAlign: ownSide },
	error: { textAlign: 'center' }
});
