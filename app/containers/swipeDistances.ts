/** How far the rows go that have buttons behind them. */

/** The width of one button behind a row. */
export const ACTION_WIDTH = 80;
/** An open row that is dragged back to within this distance of its place closes. */
export const SMALL_SWIPE = 40;
/** A row that is let go at this distance needs no press on the button. */
export const LONG_SWIPE = 200;
