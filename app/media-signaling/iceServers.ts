/** The servers that help the two ends of a call to reach each other, as the workspace's setting lists them. */
import log from '@/lib/log';
import type { IceServer } from '@/platform/calls/peerTypes';

/**
 * The addresses stand between commas, each with "name:credential@" before it if it needs that. Throws where a name or a
 * credential isn't encoded as an address would need it.
 */
export function parseStringToIceServers(text: string | null | undefined): IceServer[] {
	return text?.trim() ? text.split(',').map(toServer) : [];
}

function toServer(item: string): IceServer {
	const parts = item.trim().split('@');
	const urls = parts.at(-1) ?? '';
	const [username, credential] = parts.length === 2 ? (parts[0] ?? '').split(':') : [];
	if (!username || !credential) return { urls };
	return { urls, username: decodeURIComponent(username), credential: decodeURIComponent(credential) };
}

/** The host, perhaps with a port and the way to send. */
const SERVER = /^(stun|turn)s?:(?:\[[\da-f:.]+\]|[^\s:/?#[\]]+)(?::(\d+))?(\?transport=(?:udp|tcp))?$/i;

/** A single address that a connection can't take would keep it from opening at all. */
export function usableIceServers(servers: readonly IceServer[]): IceServer[] {
	return servers.filter(({ urls, credential }) => {
		const [, kind, port = 1, transport] = SERVER.exec(urls) ?? [];
		const isTurn = kind?.toLowerCase() === 'turn';
		// Each of the two kinds has something that browsers refuse.
		const isMistaken = isTurn ? credential === undefined : transport !== undefined;
		const isUsable = kind && !isMistaken && Number(port) > 0 && Number(port) <= 65_535;
		if (!isUsable) log(new Error('The setting for calls lists a server that can’t be used'));
		return isUsable;
	});
}
