import type { TextInput } from 'react-native';

/** Whether a text field has the focus: nobody wants it to leave while they write. */
export const isWriting = (): boolean =>
	document.activeElement?.matches('textarea, input:not([type="checkbox"])') ?? false;

/** At once: in a page nothing stands in the way, and what is typed next is meant for the field. */
export function moveFocus(find: () => TextInput | null | undefined): void {
	find()?.focus();
}
