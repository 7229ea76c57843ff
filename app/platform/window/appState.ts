import { AppState } from 'react-native';

type AppStateName = 'active' | 'background' | 'inactive' | 'unknown' | 'extension';

export function getAppState(): AppStateName {
	return AppState.currentState;
}

/** A browser's window may be in sight while somebody works in another one. */
export const hasFocus = (): boolean => true;

export function onAppStateChange(listener: (state: AppStateName) => void): () => void {
	const subscription = AppState.addEventListener('change', listener);
	return () => subscription.remove();
}
