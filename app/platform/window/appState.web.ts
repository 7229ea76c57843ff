/** A page is in the foreground while any part of it can be seen, whether or not it has the focus. */
type AppStateName = 'active' | 'background' | 'inactive' | 'unknown' | 'extension';

export function getAppState(): AppStateName {
	return document.visibilityState === 'hidden' ? 'background' : 'active';
}

export const hasFocus = (): boolean => document.hasFocus();

export function onAppStateChange(listener: (state: AppStateName) => void): () => void {
	const report = () => listener(getAppState());
	document.addEventListener('visibilitychange', report);
	return () => document.removeEventListener('visibilitychange', report);
}
