/** The addresses of workspaces and of what lies there. Many of them were written by somebody else. */

/** An address without its scheme, port, path and query. */
export function extractHostname(url: string): string {
	const pieces = url.split('/');
	const host = (url.includes('//') ? pieces[2] : pieces[0]) ?? '';
	// The colons of "[::1]" don't lead to a port.
	return /^\[[^\]]*\]/.exec(host)?.[0] ?? host.replace(/[:?].*/s, '');
}

export function parseAddress(address: string): URL | null {
	try {
		return new URL(address);
	} catch {
		return null;
	}
}

/**
 * Keeps a link that names its scheme; any other one is taken for a secure web address. In "wiki.example.com:8080/page" the
 * colon leads to a port.
 */
export const ensureSecureProtocol = (url: string): string =>
	/^(?![^:/]+\.[^:/]+:\d+(?:[/?#]|$))[a-z][a-z\d+.-]*:/i.test(url) ? url : `https://${url.replace('//', '')}`;

/**
 * The address of a workspace that a link or a notification names, as the app knows workspaces: secure,
 * without a slash at the end. Only this very machine may be reached unencrypted.
 */
export function normalizeDeepLinkingServerHost(host: string | null | undefined): string {
	if (!host) return '';
	const scheme = /^https?:\/\//i.exec(host)?.[0].toLowerCase();
	const rest = host.slice(scheme?.length ?? 0).replace(/\/$/, '');
	const isThisMachine = /^localhost(?::\d+)?(?:[/?#]|$)/.test(rest);
	return `${isThisMachine ? (scheme ?? 'http://') : 'https://'}${rest}`;
}

/** An address as a request needs it. What its author has encoded already stays as it is. */
export const encodeAddress = (url: string): string =>
	encodeURI(url.replace(/\p{Surrogate}/gu, '\uFFFD')).replace(/%25([\da-f]{2})/gi, '%$1');

/** For a comparison: hosts are the same however they are written, and paths aren't. */
export const withPlainHost = (address: string): string =>
	address.replace(/^https?:\/\/[^/?#]*/i, origin => origin.toLowerCase());

/** The delivery network from which a workspace's files are loaded, when it has one. */
export function cdnAddress(prefix: string | undefined): string | null {
	const address = prefix?.trim() ?? '';
	return address.startsWith('http') ? withoutEndSlashes(address) : null;
}

/** Without a slash between them, a path such as ".example.org" would become a part of the host's name. */
export const addressBelow = (base: string, path: string): string => `${base}${path.startsWith('/') ? '' : '/'}${path}`;

export const withoutEndSlashes = (address: string): string => address.replace(/\/+$/, '');
