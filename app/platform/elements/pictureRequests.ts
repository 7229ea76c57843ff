/** The system gives up what gets no answer, and pictures have connections of their own. */
export function askAnewForPictures(_server: string): void {}
