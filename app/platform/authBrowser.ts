import { openAuthSessionAsync } from 'expo-web-browser';

/** The address to which an external login sends the browser at its end, followed by "?" and the result. */
export const authReturnAddress = 'sorvel://auth';

/** The system hands over by itself what came while the app was closed. */
export const authResult = async (): Promise<string | null> => null;

/** Shows the pages of an external login. Gives back the app link they end with, or null when the user closes them. */
export async function openAuthBrowser(url: string): Promise<string | null> {
	const result = await openAuthSessionAsync(url, authReturnAddress);
	return result.type === 'success' ? result.url : null;
}
