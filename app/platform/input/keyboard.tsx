import { useMemo } from 'react';
import { KeyboardController, KeyboardEvents, useKeyboardState as useFullState } from 'react-native-keyboard-controller';

export { KeyboardProvider } from 'react-native-keyboard-controller';

interface KeyboardState {
	isVisible: boolean;
	height: number;
}

export function useKeyboardState(): KeyboardState {
	const isVisible = useFullState(state => state.isVisible);
	const height = useFullState(state => state.height);
	return useMemo(() => ({ isVisible, height }), [isVisible, height]);
}

/** Reports when the keyboard has opened or closed. */
export function onKeyboardChange(listener: (state: KeyboardState) => void): () => void {
	const subscriptions = [
		KeyboardEvents.addListener('keyboardDidShow', ({ height }) => listener({ isVisible: true, height })),
		KeyboardEvents.addListener('keyboardDidHide', () => listener({ isVisible: false, height: 0 }))
	];
	return () => {
		for (const subscription of subscriptions) subscription.remove();
	};
}

export function dismissKeyboard(): void {
	void KeyboardController.dismiss();
}

/** The field keeps the focus and its cursor, for what is put in by other means. */
export function hideKeyboard(): void {
	void KeyboardController.dismiss({ keepFocus: true });
}

/** Brings the keyboard back to the field that has the focus. */
export function showKeyboard(): void {
	KeyboardController.setFocusTo('current');
}
