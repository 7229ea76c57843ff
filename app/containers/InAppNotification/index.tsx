/** Shows a message that arrives while the app is open. Switched off. */
export function InAppNotification() {
	return null;
}
