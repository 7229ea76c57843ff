/** Moves the focus on to a field, after a press that leads there. */
import { TextInput } from 'react-native';
import { isExternalKeyboardConnected } from './externalKeyboard';

/** A menu or sheet that closes takes the focus with it until it has gone, and a new field has to be there first. */
const TIME_TO_SETTLE = 300;

/** Whether a text field has the focus: nobody wants it to leave while they write. */
export const isWriting = (): boolean => !!TextInput.State.currentlyFocusedInput();

/** Whoever has gone on meanwhile, to another field or away from this one, stays there. */
export function moveFocus(find: () => TextInput | null | undefined): void {
	// A hardware keyboard is at hand already, and what is typed next is meant for the field.
	if (isExternalKeyboardConnected()) find()?.focus();
	setTimeout(() => {
		if (!isWriting()) find()?.focus();
	}, TIME_TO_SETTLE);
}
