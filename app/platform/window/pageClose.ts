/** A device ends the app without a word. */
export const onPageClose =
	(_listener: () => void): (() => void) =>
	() => {};
