import { isLayoutRTL } from './layoutDirection';

/** The side where a line begins, for `textAlign`. A browser takes "left" at its word, also in a mirrored layout. */
export const readingSide = isLayoutRTL() ? 'right' : 'left';
