/** A page can't leave cookies for another site. */
export const shareCookies = (_site: string, _cookies: Readonly<Record<string, string>>) => () => {};
