import type { TextInput } from 'react-native';

/** Changes what a field shows without a new render; the field reports no change of its text. */
export function setInputText(input: TextInput | null, text: string): void {
	const field = fieldOf(input);
	if (field) field.value = text;
}

export function setInputSelection(input: TextInput | null, { start, end }: { start: number; end: number }): void {
	fieldOf(input)?.setSelectionRange(start, end);
}

/** A page's fields take a text at once. What is typed next would otherwise land in the wrong place. */
export function afterInputText(task: () => void): () => void {
	task();
	return () => {};
}

/** Makes a field of several lines as high as its text, within the limits of its style. */
export function fitInputHeight(input: TextInput | null): void {
	const field = fieldOf(input);
	if (!field) return;
	// A field never reports less than the height that it has.
	field.style.height = '0';
	field.style.height = `${field.scrollHeight}px`;
}

function fieldOf(input: TextInput | null): HTMLInputElement | HTMLTextAreaElement | undefined {
	// In a page the component's ref holds the field itself.
	const field: unknown = input;
	return field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement ? field : undefined;
}
