/** The side where a line begins, for `textAlign`: in a mirrored layout, "left" means the right side here. */
export const readingSide = 'left';

/** Where it ends. */
export const farSide = 'right';

/** The same as `readingSide` where the text itself decides: one in Arabic begins on the right, whatever the layout. */
export const ownSide = 'auto';
