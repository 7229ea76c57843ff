/** A phone gives a press to what lay under the finger when it began, and a page to what has come up there by its end. */
export const goesToLatest = false as boolean;
