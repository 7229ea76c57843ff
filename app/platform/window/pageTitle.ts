/** Only pages have a title; on a device the header of each screen is enough. */
export const titleOfPage = (_screen?: string): string => '';

export const hidePageTitle = (): (() => void) => () => {};
