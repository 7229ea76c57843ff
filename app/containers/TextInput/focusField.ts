import { type Control, type FieldPath, type FieldValues, get } from 'react-hook-form';
import type { TextInput } from 'react-native';

/**
 * Leads on to another field of the form, at once. The form's own `setFocus` takes its time: on a busy device the first
 * letters of a password would still go to the field before, for everybody to read.
 */
export function focusField<Values extends FieldValues>(control: Control<Values>, name: FieldPath<Values>): void {
	const input: Pick<TextInput, 'focus'> | undefined = get(control._fields, `${name}._f.ref`);
	input?.focus();
}
