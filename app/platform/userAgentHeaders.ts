/** The headers by which the app names itself to a server. */
export const userAgentHeaders = (name: string): Readonly<Record<string, string>> => ({ 'User-Agent': name });
