/** Whether a hardware keyboard is attached. The system tells that to native code alone, so it counts as absent. */
export function isExternalKeyboardConnected(): boolean {
	return false;
}

/** Whether the user goes from control to control by keyboard. */
export const isKeyboardInUse = isExternalKeyboardConnected;
