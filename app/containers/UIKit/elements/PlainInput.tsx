/*
 * Draws a text field for an app's form. Each change goes into local state, which the field shows,
 * and to the handler of `useBlockContext`, which passes it on to the surface or the app.
 */
import { useContext, useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormTextInput } from '@/containers/TextInput/FormTextInput';
import { beginningOf, LONGEST_LINE } from '@/lib/text';
import { noteWriting } from '@/lib/waits/writing';
import type { PieceProps } from '@/ui-kit';
import { type KitElement, textParser } from '@/ui-kit/pieces';
import { FieldNameContext } from '../KitContext';
import { useBlockContext } from '../useBlockContext';

/** What is wrong stands below, in the form; here the field has its red border and speaks it. */
export function PlainInput({ piece, context }: PieceProps<KitElement>) {
	const [{ value, error, loading }, handle] = useBlockContext(piece, context);
	// The label comes from the form around the field by way of context, since the piece itself
	// carries only a placeholder.
	const label = useContext(FieldNameContext);
	/** Shown at once, whatever the surface does with it. */
	const [typed, setTyped] = useState<string>();

	function type(text: string): void {
		noteWriting();
		setTyped(text);
		void handle({ value: text, isWritten: true });
	}
	// `typed` is undefined until the first change, and only then does the surface's value count.
	// An emptied field holds '', which `??` keeps, so clearing it doesn't bring the old value
	// back.
	return (
		<FormTextInput
			value={typed ?? (typeof value === 'string' ? value : '')}
			onChangeText={type}
			placeholder={beginningOf(textParser([piece.placeholder]), LONGEST_LINE)}
			accessibilityLabel={label}
			error={error}
			showErrorMessage={false}
			loading={loading}
			multiline={piece.multiline}
			autoCapitalize='sentences'
			inputStyle={piece.multiline && styles.multiline}
			containerStyle={styles.field}
			testID={`input-${piece.actionId ?? ''}`}
		/>
	);
}

const styles = StyleSheet.create({ field: { marginBottom: 0 }, multiline: { height: 130, textAlignVertical: 'top' } });
