/** A browser scrolls what is merely hidden into view when it gets the focus, and leaves it there. */
export const clipped: object = { overflow: 'clip' };
