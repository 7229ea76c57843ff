/** What opens another screen takes two quick taps for one. */
export const DOUBLE_TAP = 1000;
export const FIRST_TAP_ONLY = { leading: true, trailing: false };
