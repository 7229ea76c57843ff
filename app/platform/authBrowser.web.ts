/**
 * Nothing opens an app link that a web page leads to, so here an external login ends on a small page beside the client.
 * The result stands behind the "#" of that page's address, which no server gets to see, and the page hands it over.
 */
export const authReturnAddress = `${window.location.origin}/signed-in.html#auth`;

/** The same name stands in `public/signed-in.html`. */
const CHANNEL = 'external-login';

let endLast = () => {};

/**
 * Shows the pages of an external login in a window of their own. Gives back the app link they end with, or null when
 * another login takes its place: a window that the user has closed looks the same from here as one that a page on the
 * way has cut off. Call it while the user's press is being handled, or the browser won't open a window.
 */
export async function openAuthBrowser(url: string): Promise<string | null> {
	// The address is made of what a workspace says, and a `javascript:` one would run with the client's rights.
	if (!/^https?:$/.test(new URL(url).protocol)) throw new Error('An external login needs a web page');
	const page = window.open('', '_blank', 'popup,width=500,height=700');
	if (!page) throw new Error('The browser refuses to open a window for the external login');
	// The pages to come are somebody else's, and could lead this one to a look-alike.
	page.opener = null;
	page.location.href = url;

	return authResult();
}

/**
 * The app link of pages that are open already: phones' browsers load a page anew that has lain behind another one for long.
 * Gives back null as above.
 */
export function authResult(): Promise<string | null> {
	endLast();
	return new Promise(resolve => {
		const channel = new BroadcastChannel(CHANNEL);
		const end = (link: string | null) => {
			channel.close();
			resolve(link);
		};
		endLast = () => end(null);
		channel.addEventListener('message', ({ data }) => {
			// The page closes itself then, also where it is out of reach from here.
			channel.postMessage('received');
			end(`sorvel://${data}`);
		});
	});
}
