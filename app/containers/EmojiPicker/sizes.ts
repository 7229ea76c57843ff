/** The side of a cell. */
export const EMOJI_BUTTON_SIZE = 44;
/** Of the picture in a cell. */
export const EMOJI_SIZE = 28;
