import type { TextInput } from 'react-native';

/**
 * Changes what a field shows without a new render; the field reports no change of its text. It takes a text only when
 * that differs from the last one that came from here, whatever has been typed since. So each one comes after an empty
 * text, and the empty text itself as a command.
 */
export function setInputText(input: TextInput | null, text: string): void {
	input?.setNativeProps({ text: '' });
	if (text) input?.setNativeProps({ text });
	else input?.clear();
	// Its height is still that of the text before: it is measured anew with any property, but only what it has taken by then.
	setTimeout(() => input?.setNativeProps({ multiline: true }), TIME_TO_TAKE_TEXT);
}

/** In the middle of what the user is writing. */
export const editInputText = setInputText;

/** A field of several lines grows with its text; with a number of lines it would stay at that. */
export const GROWING_FIELD: { readonly numberOfLines?: number } = {};

/** Null on a device: it can't be asked, but reports every change of the selection. */
export const getInputSelection = (_input: TextInput | null): { start: number; end: number } | null => null;

export function setInputSelection(input: TextInput | null, { start, end }: { start: number; end: number }): void {
	input?.setSelection(start, end);
}

const TIME_TO_TAKE_TEXT = 50;

/** Runs the task once the field has taken the text just set, before which it accepts no selection in it. */
export function afterInputText(task: () => void): () => void {
	const timer = setTimeout(task, TIME_TO_TAKE_TEXT);
	return () => clearTimeout(timer);
}

/** Makes a field of several lines as high as its text. A device's fields grow by themselves. */
export function fitInputHeight(_input: TextInput | null): void {}
