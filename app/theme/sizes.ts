/** The sizes that screens share, at the system's usual text size. */

/** Icons and the like grow with the user's text size only up to this factor. */
export const FONT_SCALE_LIMIT = 1.3;

/** In a window narrower than this, such as that of a page made twice as large on a phone, lines hold as little as with large letters. */
export const NARROW_WINDOW = 280;

export const BASE_ROW_HEIGHT = 75;
export const BASE_ROW_HEIGHT_CONDENSED = 60;

/** The rooms list beside the open room. */
export const MAX_SIDEBAR_WIDTH = 321;

/** The centred column of a screen on tablets. */
export const MAX_SCREEN_CONTENT_WIDTH = '50%';

/** A tablet shows the rooms list beside the open room in windows wider than this. */
export const MIN_WIDTH_MASTER_DETAIL_LAYOUT = 700;

/** The sheet with actions stays in the middle of wider windows. */
export const MAX_ACTION_SHEET_WIDTH = 640;

/** How high a formula stands that is drawn in a frame of its own. */
export const DEFAULT_MESSAGE_HEIGHT = 150;

/** The extra touch margin around small buttons. */
export const BUTTON_HIT_SLOP = { top: 4, right: 4, bottom: 4, left: 4 };
