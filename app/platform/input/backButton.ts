import { BackHandler } from 'react-native';

/** The latest handler is asked first; one that returns true has dealt with the press. */
export function onBackPress(handler: () => boolean): () => void {
	const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
	return () => subscription.remove();
}

/** Props for a view that the Escape key of a page closes also while somebody types in it. */
export const closesWhileTyping: object = {};
