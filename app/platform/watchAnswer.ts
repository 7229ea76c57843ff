/**
 * Devices take an answer whole, which their native code does in a fraction of the time: read part by part, each byte would
 * pass through the app's own code. So nobody hears how it gets on.
 */
export const watchAnswer: ((answer: Response, heard: () => void) => void) | undefined = undefined;
