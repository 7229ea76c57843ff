/**
 * Nothing opens an app link that a web page leads to, so here an external login ends on a small page beside the client.
 * The result stands behind the "#" of that page's address, which no server gets to see.
 */
export const authReturnAddress = `${window.location.origin}/signed-in.html#auth`;

const LOOK_EVERY = 100;

/**
 * Shows the pages of an external login in a window of their own. Gives back the app link they end with, or null when the
 * user closes them. Call it while the user's press is being handled, or the browser won't open a window.
 */
export async function openAuthBrowser(url: string): Promise<string | null> {
	// The address is made of what a workspace says, and a `javascript:` one would run with the client's rights.
	if (!/^https?:$/.test(new URL(url).protocol)) throw new Error('An external login needs a web page');
	const page = window.open(url, '_blank', 'popup,width=500,height=700');
	if (!page) throw new Error('The browser refuses to open a window for the external login');

	return new Promise(resolve => {
		const timer = window.setInterval(() => {
			const address = addressOf(page);
			const hasReturned = address?.startsWith(authReturnAddress);
			if (!hasReturned && !page.closed) return;
			window.clearInterval(timer);
			page.close();
			resolve(hasReturned ? `sorvel://${address?.split('#')[1]}` : null);
		}, LOOK_EVERY);
	});
}

/** A page of another site keeps its address to itself. */
function addressOf(page: Window): string | undefined {
	try {
		return page.location.href;
	} catch {
		return undefined;
	}
}
