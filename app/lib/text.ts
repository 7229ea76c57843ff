/** Small functions on texts that come from people, links and the server. */

export function capitalize(value: unknown): string {
	return typeof value === 'string' ? value.charAt(0).toUpperCase() + value.slice(1) : '';
}

const EMAIL =
	/^(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(?:\[\d{1,3}\.\d{1,3}\.\d{1,3}\.\d{1,3}\]|(?:[a-zA-Z\d-]+\.)+[a-zA-Z]{2,})$/;

export const isValidEmail = (text: string): boolean => EMAIL.test(text);

/** The value that the text stands for, or the text itself when it is no JSON. */
export function parseJson(text: string): unknown {
	try {
		return JSON.parse(text);
	} catch {
		return text;
	}
}

export const isImageBase64 = (text: string | null | undefined): boolean =>
	/^data:image\/[a-zA-Z]*;base64,[^"]*$/.test(text ?? '');

/** The id of the placeholder row that loads the messages around this one. */
export const generateLoadMoreId = (messageId: string): string => `load-more-${messageId}`;

/** An address without its scheme, port, path and query. */
export function extractHostname(url: string): string {
	const pieces = url.split('/');
	const host = (url.includes('//') ? pieces[2] : pieces[0]) ?? '';
	return host.replace(/[:?].*/s, '');
}

/** Keeps a link that names its scheme; any other one is taken for a secure web address. */
export const ensureSecureProtocol = (url: string): string =>
	/^[a-z][a-z\d+.-]*:/i.test(url) ? url : `https://${url.replace('//', '')}`;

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

/** When a user's status ends, as ISO text; the server sends a text or `{ $date: milliseconds }`. */
export function normalizeStatusExpiresAt(
	expiresAt: string | { $date: number | string } | null | undefined
): string | undefined {
	if (!expiresAt) return undefined;
	const date = new Date(typeof expiresAt === 'object' ? expiresAt.$date : expiresAt);
	return Number.isNaN(date.getTime()) ? undefined : date.toISOString();
}

/** An address as a request needs it. What its author has encoded already stays as it is. */
export const encodeAddress = (url: string): string =>
	encodeURI(url.replace(/\p{Surrogate}/gu, '\uFFFD')).replace(/%25([\da-f]{2})/gi, '%$1');

const PIECE = /.{100,}?(?=[\s\d\p{Lu}\p{Ll}])|.+/gsu;

/**
 * A long text in pieces, to be drawn one behind the other. Browsers need a time that grows with the square of a piece's
 * length where letters are kerned or fonts change: "AAAA…" in one piece would stop the page.
 */
export const inPieces = (text: string): string | string[] => (text.length < 1000 ? text : (text.match(PIECE) ?? text));
