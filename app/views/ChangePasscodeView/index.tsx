/** Asks for a new passcode. Switched off. */
export function ChangePasscodeView() {
	return null;
}
