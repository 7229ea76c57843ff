/**
 * A text field whose words can be completed from a list, as a page tells it to screen readers. The focus stays in the
 * field, which names the suggestion that its keys have chosen.
 */
import type { KeyboardEvent } from 'react';
import type { TextInput } from 'react-native';

const LIST = 'suggestions';

/** Props for the field. A key that `take` wants does nothing else there. */
export function fieldKeys(take: (key: string) => boolean): object {
	return {
		onKeyPress(event: KeyboardEvent) {
			const { key, ctrlKey, metaKey, altKey, shiftKey, nativeEvent } = event;
			// While a word is composed, the keys choose among the suggestions of the input method.
			const isPlain = !ctrlKey && !metaKey && !altKey && !shiftKey && !nativeEvent.isComposing;
			if (isPlain && take(key)) event.preventDefault();
		}
	};
}

export const listProps = (label: string): object => ({ nativeID: LIST, role: 'listbox', 'aria-label': label });

export const suggestionProps = (key: string, isChosen: boolean): object => ({
	nativeID: idOf(key),
	role: 'option',
	'aria-selected': isChosen,
	// The Tab key takes a suggestion or leaves the field, but doesn't walk through the list.
	tabIndex: -1
});

/** Without a key none is chosen; without a list there is nothing to choose from. */
export function nameChosenSuggestion(input: TextInput | null, isListShown: boolean, key?: string): void {
	// In a page the component's ref holds the field itself.
	const field: unknown = input;
	if (!(field instanceof HTMLElement)) return;
	set(field, 'aria-autocomplete', 'list');
	set(field, 'aria-controls', isListShown ? LIST : undefined);
	set(field, 'aria-activedescendant', key === undefined ? undefined : idOf(key));
}

const idOf = (key: string): string => `${LIST}-${key}`;

function set(field: HTMLElement, attribute: string, value: string | undefined): void {
	if (value === undefined) field.removeAttribute(attribute);
	else field.setAttribute(attribute, value);
}
