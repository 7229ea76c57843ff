/**
 * What the addresses that a login's pages come to say about the login. Any page may lead anywhere, so an address counts
 * only where it stands itself: a return address inside another one's query is just text.
 */

import { parseAddress } from '@/lib/addresses/addresses';

/** What the workspace is to be given in exchange for a login. */
type Credentials = Readonly<Record<string, unknown>>;

interface Redirect {
	readonly kind: 'saml' | 'cas';
	readonly payload: Credentials;
}

/** A SAML login brings its token along, so only a page of the workspace may; a CAS login is kept under the app's own. */
export function parseSamlOrCasRedirect(
	address: string,
	authType: string,
	ssoToken: string | undefined,
	isOwnPage: (page: URL) => boolean
): Redirect | null {
	const page = parseAddress(address);
	if (!page) return null;
	if (authType === 'saml') {
		const credentialToken = page.searchParams.get('saml_idp_credentialToken');
		return credentialToken && isOwnPage(page) ? { kind: 'saml', payload: { credentialToken, saml: true } } : null;
	}
	const isReturn = page.pathname.includes('validate') || page.searchParams.get('ticket');
	return authType === 'cas' && isReturn ? { kind: 'cas', payload: { cas: { credentialToken: ssoToken } } } : null;
}

interface PageEvent {
	readonly event?: unknown;
	readonly token?: unknown;
	readonly loginToken?: unknown;
}

/** What the workspace's own login page has left behind the "#" of its address. */
export function parsePageEvent(address: string, isOwnPage: (page: URL) => boolean): PageEvent | null {
	const page = parseAddress(address);
	if (!page || !isOwnPage(page)) return null;
	try {
		const event: unknown = JSON.parse(decodeURIComponent(page.hash.slice(1)));
		return typeof event === 'object' ? event : null;
	} catch {
		return null;
	}
}

/** For a login in the workspace's own page: puts what that page is told where the app sees it, and tells of each move. */
export const eventScript = `
	const tell = () => window.ReactNativeWebView.postMessage(location.href);
	window.addEventListener('message', ({ data }) => {
		if (data && typeof data === 'object') location.hash = encodeURIComponent(JSON.stringify(data));
	});
	for (const name of ['pushState', 'replaceState']) {
		const change = history[name];
		history[name] = function (...args) {
			const result = change.apply(this, args);
			tell();
			return result;
		};
	}
	window.addEventListener('popstate', tell);
	true;
`;
