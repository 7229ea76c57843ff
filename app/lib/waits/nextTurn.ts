/** Lets touches, timers and whatever is to be drawn have their turn before long work goes on. */
export const nextTurn = (): Promise<void> => new Promise(resolve => setTimeout(resolve));
