/**
 * Links that open the app at a place: `sorvel://room?host=…&rid=…`, or the same behind the web address of
 * the short-link host. Anybody can write one, so nothing here may rely on its being well formed.
 */
import * as v from 'valibot';
import { SHORT_LINK_HOST } from '@/lib/buildSettings';
import { type Checked, check } from '@/lib/schema';

const text = v.optional(v.string());

/** The workspace's address, and what logs in there as long as nobody is signed in yet. */
const entrance = { host: v.string(), token: text };

const appLink = v.variant('kind', [
	v.object({
		kind: v.literal('room'),
		...entrance,
		rid: text,
		/** "channel/name", "direct/name", "group/name" or "channels/name". Without a room the link leads to the workspace. */
		path: text,
		messageId: text
	}),
	v.object({ kind: v.literal('invitation'), ...entrance, invitation: v.string() }),
	/** The way back from an outside service. */
	v.object({
		kind: v.literal('login'),
		type: v.picklist(['oauth', 'saml']),
		credentialToken: v.string(),
		credentialSecret: text
	}),
	/** What another app hands over. The addresses of files are joined by commas. */
	v.object({ kind: v.literal('shared'), text, mediaUris: text })
]);

export type AppLink = Checked<typeof appLink>;

export type LinkOf<Kind extends AppLink['kind']> = Extract<AppLink, { readonly kind: Kind }>;

export type SharedContent = Partial<Omit<LinkOf<'shared'>, 'kind'>>;

const INVITE = 'invite/';

const PREFIXES = ['sorvel://', `https://${SHORT_LINK_HOST}/`];

/** Null for what isn't a link of the app, or leads nowhere. */
export function parseDeepLinking(url: string | null | undefined): AppLink | null {
	if (!url) return null;
	const prefix = PREFIXES.find(known => url.startsWith(known)) ?? '';
	const [, word, rest] = /^(room|auth|invite|shareextension)\?(.*)$/s.exec(url.slice(prefix.length)) ?? [];
	const query = rest?.trim();
	if (!query) return null;
	try {
		const params = parseQuery(query);
		const link = word === 'shareextension' ? { ...params, kind: 'shared' } : withKind(params);
		return check(appLink, link, 'link') ?? null;
	} catch {
		// A "%" that begins no encoded character.
		return null;
	}
}

/** The word before the "?" says nothing of it: senders mix them up. */
function withKind(params: Readonly<Record<string, string>>): object {
	const { type = '', rid, path = '' } = params;
	if (['oauth', 'saml'].includes(type)) return { ...params, kind: 'login' };
	const invitation = !rid && path.startsWith(INVITE) && path.slice(INVITE.length);
	return invitation ? { ...params, kind: 'invitation', invitation } : { ...params, kind: 'room' };
}

function parseQuery(query: string): Record<string, string> {
	if (query.startsWith('url=')) return { text: decodeURIComponent(query.slice('url='.length).trim()) };
	const pairs = query.replace(/^[?#]/, '').split('&');
	// Makes own fields of whatever names a link holds, "__proto__" included.
	const fields = pairs.map(pair => {
		const [name = ''] = pair.split('=', 1);
		return [name, decodeURIComponent(pair.slice(name.length + 1).replaceAll('+', ' '))] as const;
	});
	return Object.fromEntries(fields.filter(([, value]) => value));
}
