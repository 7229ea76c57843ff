import { isLayoutRTL } from './layoutDirection';

/** The side where a line begins, for `textAlign`. A browser takes "left" at its word, also in a mirrored layout. */
export const readingSide = isLayoutRTL() ? 'right' : 'left';

/** Where it ends. */
export const farSide = isLayoutRTL() ? 'left' : 'right';

/**
 * The same as `readingSide` where the text itself decides: one in Arabic begins on the right, whatever the layout. "start" would say so,
 * too, but React Native takes it for the start of the layout.
 */
export const ownSide = 'initial' as 'auto';
