/** Asks for the passcode of a locked app. Switched off. */
export function ScreenLockedView() {
	return null;
}
