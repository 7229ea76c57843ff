/** The style of a view that shows nothing beyond its edges. */
export const clipped: object = { overflow: 'hidden' };
