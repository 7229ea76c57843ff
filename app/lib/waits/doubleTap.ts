/** Whoever taps twice does so within this time, in milliseconds. */
export const DOUBLE_TAP = 300;
