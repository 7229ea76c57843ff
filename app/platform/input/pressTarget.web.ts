/**
 * Selects the page's rule: what is there at release gets the press.
 */
export const goesToLatest = true as boolean;
