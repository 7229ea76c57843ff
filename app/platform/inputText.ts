import type { TextInput } from 'react-native';

/** Changes what a field shows without a new render; the field reports no change of its text. */
export function setInputText(input: TextInput | null, text: string): void {
	input?.setNativeProps({ text });
}
