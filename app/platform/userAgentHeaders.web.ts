/** A page can't rename its browser, and trying makes every request to another origin ask for permission first. */
export const userAgentHeaders = (_name: string): Readonly<Record<string, string>> => ({});
