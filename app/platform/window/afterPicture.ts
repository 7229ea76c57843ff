/** Devices draw a new screen before they show it. */
export const useAfterPicture = (_isDrawn?: boolean): boolean => true;
