/** A browser opens its settings for nobody but the user. */
export const openAppSettings: (() => void) | undefined = undefined;
