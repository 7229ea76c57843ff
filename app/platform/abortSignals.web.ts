/**
 * Changes nothing here: the abort signals stay as the browser has them.
 */
export {};
