/** Starts the app anew, as if it had been closed and opened again. */
export function restartApp(): void {
	window.location.reload();
}
