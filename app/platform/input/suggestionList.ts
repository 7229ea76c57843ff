/**
 * A text field whose words can be completed from a list. A device hands typed keys to the field alone, and its screen
 * reader goes to the list by touch.
 */
import type { TextInput } from 'react-native';

/** Props for the field. A key that `take` wants does nothing else there. */
export const fieldKeys = (_take: (key: string) => boolean): object => ({});

export const listProps = (_label: string): object => ({});

export const suggestionProps = (_key: string, _isChosen: boolean): object => ({ accessibilityRole: 'button' });

/** Without a key none is chosen; without a list there is nothing to choose from. */
export function nameChosenSuggestion(_input: TextInput | null, _isListShown: boolean, _key?: string): void {}
