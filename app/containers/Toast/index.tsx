/** Shows short messages at the edge of the screen. Switched off. */
export function Toast() {
	return null;
}
