/** Asks for the second factor of a login. Switched off. */
export function TwoFactor() {
	return null;
}
