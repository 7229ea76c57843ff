/** Whether the app comes from a store in which people can say what they think of it. */
export const hasAppStore = (): boolean => true;
