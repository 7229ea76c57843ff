/** The side where a line begins, for `textAlign`: in a mirrored layout, "left" means the right side here. */
export const readingSide = 'left';
