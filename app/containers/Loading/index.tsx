/** Covers the screen while something must finish first. Switched off. */
export function Loading() {
	return null;
}
