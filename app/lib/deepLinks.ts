/**
 * Links that open the app at a place: `sorvel://room?host=…&rid=…`, or the same behind the web address of
 * the short-link host. Anybody can write one, so nothing here may rely on its being well formed.
 */
import { SHORT_LINK_HOST } from './buildSettings';

export interface DeepLinkingParams {
	/** The workspace's address. */
	host?: string;
	rid?: string;
	/** "channel/name", "direct/name", "group/name", "channels/name" or "invite/token". */
	path?: string;
	messageId?: string;
	/** Logs in to a workspace where nobody is signed in yet. */
	token?: string;
	/** "oauth" or "saml" when the browser comes back from an external login; "shareextension" for shared content. */
	type?: string;
	credentialToken?: string;
	credentialSecret?: string;
	text?: string;
	/** The addresses of shared files, joined by commas. */
	mediaUris?: string;
	callId?: string;
	username?: string;
	/** Set by the call integration. */
	voipAcceptFailed?: boolean | string;
	[other: string]: string | boolean | undefined;
}

const PREFIXES = ['sorvel://', `https://${SHORT_LINK_HOST}/`];

export function parseDeepLinking(url: string | null | undefined): DeepLinkingParams | null {
	if (!url) return null;
	const prefix = PREFIXES.find(known => url.startsWith(known)) ?? '';
	const [, kind, rest] = /^(room|auth|invite|shareextension)\?(.*)$/s.exec(url.slice(prefix.length)) ?? [];
	const query = rest?.trim();
	if (!query) return null;
	try {
		const params = parseQuery(query);
		return kind === 'shareextension' ? { ...params, type: kind } : params;
	} catch {
		// A "%" that begins no encoded character.
		return null;
	}
}

function parseQuery(query: string): Record<string, string> {
	if (query.startsWith('url=')) return { text: decodeURIComponent(query.slice('url='.length).trim()) };
	const pairs = query.replace(/^[?#]/, '').split('&');
	// Makes own fields of whatever names a link holds, "__proto__" included.
	return Object.fromEntries(
		pairs.map(pair => {
			const [name = ''] = pair.split('=', 1);
			return [name, decodeURIComponent(pair.slice(name.length + 1).replaceAll('+', ' '))];
		})
	);
}
