/** What a text that somebody types for a workspace says: where the workspace is, and how to get past its door. */
import { utf8ToBytes } from '@noble/hashes/utils.js';
import { CLOUD_DOMAIN } from '@/lib/buildSettings';
import { setBasicAuth } from '@/server/httpIdentity';

/**
 * The address under which the app knows the workspace. These rules are applied to the text as it stands: stored data
 * is found by the result, so it must not depend on how a URL parser writes a port, a letter's case or a last slash.
 */
export function completeUrl(text: string): string {
	const address = (parseCredentials(text)?.origin ?? text).replace(/\s/g, '').replace(/\/+$/, '');
	// Devices may begin what is typed with a capital letter, and everybody else compares schemes as they stand.
	const whole = withScheme(withDomain(address)).replace(/^https?:/i, scheme => scheme.toLowerCase());
	return whole.replaceAll('\\', '/');
}

/** Keeps the credentials that the text carries for all requests to the workspace. Without any, those known stay. */
export function basicAuth(server: string, text: string): void {
	const credentials = parseCredentials(text)?.credentials;
	if (credentials) setBasicAuth(server, btoa(String.fromCharCode(...utf8ToBytes(credentials))));
}

function withDomain(address: string): string {
	const isName = /^[\w-]{3,}$/.test(address);
	// "https" and "localhost" are on their way to something else while they are being typed.
	const isUnfinished = /^htt|loca(?:l|lh|lho|lhos|lhost\d*)?$/.test(address);
	return isName && !isUnfinished ? `${address}.${CLOUD_DOMAIN}` : address;
}

function withScheme(address: string): string {
	if (!/^(?:[\w-]+(?:\.[\w-]+)+|localhost)(?::\d+)?$/.test(address)) return address;
	return `${address.startsWith('localhost') ? 'http' : 'https'}://${address}`;
}

/** "https://name:password@host/path": the credentials as they are meant, and the address that is left. */
function parseCredentials(text: string): { credentials: string; origin: string } | null {
	const [, scheme, userInfo, host] = /^\s*([a-z][a-z\d+.-]*:\/\/)([^/\\?#]+)@([^/\\?#]*)/i.exec(text) ?? [];
	if (!scheme || !userInfo) return null;
	const credentials = decode(userInfo);
	// A name alone has an empty password, and the colon belongs to it.
	return { credentials: userInfo.includes(':') ? credentials : `${credentials}:`, origin: `${scheme}${host}` };
}

/** An address writes "@" as "%40", but who types a password may have meant a plain "%". */
function decode(userInfo: string): string {
	try {
		return decodeURIComponent(userInfo);
	} catch {
		return userInfo;
	}
}
