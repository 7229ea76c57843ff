/** Only pages have a title; on a device the header of each screen is enough. */
export function showPageTitle(_screen?: string): void {}

export const hidePageTitle = (): (() => void) => () => {};
