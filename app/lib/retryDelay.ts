const FIRST = 500;
const LONGEST = 30_000;

/** How long to wait after a failure: briefly at first, then twice as long each time, so that no outage ends in a flood. */
export const retryDelay = (last = 0): number => (last ? Math.min(last * 2, LONGEST) : FIRST);
