import { type PropsWithChildren, useState } from 'react';
import { Modal, TextInput } from 'react-native';
import { KeyboardController } from 'react-native-keyboard-controller';

interface TopWindowProps {
	/** What a screen reader calls the window. */
	label: string;
	/** Whether everything behind the window is out of sight, also for a screen reader. */
	hidesRest: boolean;
	/** The back button, or the Escape key. */
	onBack?: () => void;
}

/**
 * A window of its own above the whole app, overlays included, for as long as it is mounted. The back button doesn't
 * close it by itself.
 */
export function TopWindow({ onBack = stayOpen, children }: PropsWithChildren<TopWindowProps>) {
	const [focusBefore] = useState(TextInput.State.currentlyFocusedInput);

	/** A field that takes the focus while the window is still coming gets no keyboard. */
	function bringKeyboard(): void {
		setTimeout(() => {
			const field = TextInput.State.currentlyFocusedInput();
			if (!field || field === focusBefore || KeyboardController.isVisible()) return;
			field.blur();
			field.focus();
		}, TIME_TO_SETTLE);
	}

	// The system lets a screen reader into the uppermost window only, so there is nothing left to hide.
	return (
		<Modal
			visible
			transparent
			statusBarTranslucent
			navigationBarTranslucent
			onShow={bringKeyboard}
			onRequestClose={onBack}
		>
			{children}
		</Modal>
	);
}

/** In milliseconds. */
const TIME_TO_SETTLE = 200;

function stayOpen(): void {}
