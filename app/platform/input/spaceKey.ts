/** Lets the space bar press what is focused, whatever its role. A device does so by itself. */
export const pressedBySpaceKey = {};
