import type { TextInput } from 'react-native';

/** Changes what a field shows without a new render; the field reports no change of its text. */
export function setInputText(input: TextInput | null, text: string): void {
	// In a page the component's ref holds the field itself.
	const field: unknown = input;
	if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) field.value = text;
}
