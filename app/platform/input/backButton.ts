import { BackHandler } from 'react-native';

/** The latest handler is asked first; one that returns true has dealt with the press. */
export function onBackPress(handler: () => boolean): () => void {
	const subscription = BackHandler.addEventListener('hardwareBackPress', handler);
	return () => subscription.remove();
}
