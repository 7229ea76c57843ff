import { freePage } from './window/pageClose.web';

/**
 * Links to the app, for a page: `?link=` with an encoded app link opens the app with it, `#link=` hands one
 * to the running app. Both are taken out of the address, so that a reload or a bookmark doesn't open them a
 * second time.
 */
const listeners = new Set<(url: string) => void>();

window.addEventListener('hashchange', () => {
	// While the app is still loading, the link stays where it is and becomes the launch link.
	const link = listeners.size ? takeLinkFromHash() : null;
	if (link) for (const listener of [...listeners]) listener(link);
});

export async function takeLaunchLink(): Promise<string | null> {
	const address = new URL(window.location.href);
	const link = address.searchParams.get('link');
	if (!link) return takeLinkFromHash();
	address.searchParams.delete('link');
	window.history.replaceState(window.history.state, '', address);
	return link;
}

export function onLink(listener: (url: string) => void): () => void {
	listeners.add(listener);
	return () => listeners.delete(listener);
}

/** How long the system may take to open what isn't a page, in milliseconds. */
const HAND_OVER = 1000;

/** Whether `openUrl` takes such an address. */
export async function canOpenUrl(url: string): Promise<boolean> {
	return /^(https?|tel|mailto):/i.test(url);
}

/** Whether `openUrl` would be let through at this moment. */
export const mayOpenWindow = (): boolean => (navigator.userActivation as UserActivation | undefined)?.isActive ?? true;

/** Only what leaves the page: a `javascript:` or `data:` address from a message would run with the page's rights. */
export async function openUrl(url: string): Promise<void> {
	const { protocol, href } = new URL(url);
	if (protocol === 'http:' || protocol === 'https:') window.open(href, '_blank', 'noopener,noreferrer');
	else if (protocol === 'tel:' || protocol === 'mailto:') {
		freePage(HAND_OVER);
		window.open(href, '_self');
	} else throw new Error(`Nothing here opens ${protocol} addresses`);
}

function takeLinkFromHash(): string | null {
	const link = new URLSearchParams(window.location.hash.slice(1)).get('link');
	if (link) {
		const { pathname, search } = window.location;
		window.history.replaceState(window.history.state, '', pathname + search);
	}
	return link;
}
