import { reloadAppAsync } from 'expo';

/** Starts the app anew, as if it had been closed and opened again. */
export function restartApp(): void {
	void reloadAppAsync();
}
