/** A device ends the app without a word. */
export const onPageClose =
	(_listener: () => void): (() => void) =>
	() => {};

export const holdPage =
	(_isNeeded: () => boolean): (() => void) =>
	() => {};
