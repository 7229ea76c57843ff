/** Where the picture of a user or a room is loaded from. */

import { compareServerVersion } from '@/lib/compareServerVersion';
import { pixelDensity } from '@/platform/window/windowMetrics';
import { addressBelow, cdnAddress, parseAddress, withoutEndSlashes } from './addresses';

export interface AvatarSource {
	/** The kind of room that the picture belongs to; "d" for a user. */
	readonly type?: string;
	/** The user's or the room's name. */
	readonly text?: string;
	/** Edge length as shown. */
	readonly size?: number;
	/** The login of the signed-in user, for workspaces that show pictures to nobody else. */
	readonly userId?: string;
	readonly token?: string;
	readonly blockUnauthenticatedAccess?: boolean;
	/** A picture given explicitly: inline, by its address, or by its path on the workspace. */
	readonly avatar?: string;
	readonly server?: string;
	readonly serverVersion?: string;
	/** Changes with the picture, so that a new one isn't taken from a cache. */
	readonly avatarETag?: string;
	readonly rid?: string;
	/** Templates of a service that holds the pictures, with "{username}" and "{roomId}". */
	readonly avatarExternalProviderUrl?: string;
	readonly roomAvatarExternalProviderUrl?: string;
	readonly cdnPrefix?: string;
}

export function formatUrl(url: string, size: number, query = ''): string {
	const joiner = /\/[^/?]+\?/.test(url) ? '&' : '?';
	return `${url}${joiner}format=png&size=${pixelDensity() * size}${query}`;
}

export function getAvatarURL(source: AvatarSource): string {
	const { avatar, size = 25 } = source;
	if (avatar?.startsWith('data:')) return avatar;

	const external = externalAddress(source);
	if (external) return formatUrl(external, size);
	if (avatar?.startsWith('http')) return avatar;

	const base = getAvatarBase(source);
	const address = addressBelow(base, avatar || `/avatar/${avatarName(source)}`);
	return formatUrl(
		address,
		size,
		accessQuery(source, () => isSameOrigin(address, base))
	);
}

/** The workspace's delivery network when it has one, else the workspace. */
export const getAvatarBase = ({ server = '', cdnPrefix }: Pick<AvatarSource, 'server' | 'cdnPrefix'>): string =>
	cdnAddress(cdnPrefix) ?? server;

export function isSameOrigin(address: string, base: string): boolean {
	const origin = parseAddress(address)?.origin;
	return !!origin && origin === parseAddress(base)?.origin;
}

/** Workspaces from 6.12.0 on pass pictures of such services on themselves. */
function externalAddress(source: AvatarSource): string | undefined {
	const { type, text = '', rid, serverVersion } = source;
	if (!compareServerVersion(serverVersion, 'lowerThan', '6.12.0')) return undefined;
	if (type === 'd') return fillTemplate(source.avatarExternalProviderUrl, '{username}', text);
	if (!rid || !compareServerVersion(serverVersion, 'greaterThanOrEqualTo', '3.8.0')) return undefined;
	return fillTemplate(source.roomAvatarExternalProviderUrl, '{roomId}', rid);
}

const fillTemplate = (template: string | undefined, placeholder: string, value: string) =>
	template && withoutEndSlashes(template.trim()).replace(placeholder, () => escapeName(value));

function avatarName({ type, text = '', rid, serverVersion }: AvatarSource): string {
	if (type === 'd') return escapeName(text);
	const hasRoomIds = !compareServerVersion(serverVersion, 'lowerThan', '3.6.0');
	return rid && hasRoomIds ? `room/${escapeName(rid)}` : `@${escapeName(text)}`;
}

/** Leaves a name as servers know it, but for what would end the path or lead out of it. */
function escapeName(name: string): string {
	const leadsOut = /(?:^|\/)\.\.?(?:\/|$)/.test(name);
	return name.replace(leadsOut ? /[#?%\\/]/g : /[#?%\\]/g, encodeURIComponent);
}

function accessQuery(source: AvatarSource, isOnWorkspace: () => boolean): string {
	const { userId, token, blockUnauthenticatedAccess, avatarETag } = source;
	const needsLogin = blockUnauthenticatedAccess && userId && token && isOnWorkspace();
	const login = needsLogin ? `&vq_token=${token}&vq_uid=${userId}` : '';
	return avatarETag ? `${login}&etag=${avatarETag}` : login;
}
