/** Cards come from programs and from whoever writes one. What is beyond these numbers is no card to read. */

export const MOST_FIELDS = 100;
export const MOST_BUTTONS = 100;

/** A quote in a quote in a quote: each takes some of the width, too. */
export const DEEPEST_NESTING = 20;
