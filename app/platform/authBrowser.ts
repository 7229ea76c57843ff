import { openAuthSessionAsync } from 'expo-web-browser';

/** Where the pages of an external login send the browser at their end, followed by "?" and what they have found out. */
export const authReturnAddress = 'sorvel://auth';

/** Shows the pages of an external login. Gives back the app link they end with, or null when the user closes them. */
export async function openAuthBrowser(url: string): Promise<string | null> {
	const result = await openAuthSessionAsync(url, authReturnAddress);
	return result.type === 'success' ? result.url : null;
}
