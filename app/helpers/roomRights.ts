/** What the signed-in user may do in a room. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import log from '@/lib/log';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';

type Names = readonly string[] | null;

const signedInUser = () => getUserSelector(store.getState());

/**
 * For each permission, given as the list of roles that hold it, whether the user has it: by a role in the
 * whole workspace or, with a room's id, by one in that room.
 */
export async function hasPermission(
	permissions: readonly (readonly string[] | undefined)[],
	rid?: string
): Promise<boolean[]> {
	try {
		const subscription = rid ? await getSubscriptionByRoomId(rid) : undefined;
		if (subscription !== null) {
			const roles = new Set([...(subscription?.roles ?? []), ...(signedInUser()?.roles ?? [])]);
			return permissions.map(holders => holders?.some(role => roles.has(role)) ?? false);
		}
	} catch (error) {
		log(error);
	}
	return permissions.map(() => false);
}

export const hasRole = (role: string): boolean => signedInUser()?.roles?.includes(role) ?? false;

/** Roles in a single room don't count here. */
export function canAutoTranslate(): boolean {
	const { settings, permissions } = store.getState();
	return Boolean(settings.AutoTranslate_Enabled && permissions['auto-translate']?.some(hasRole));
}

interface Writer {
	readonly username?: string;
	readonly roles?: Names;
}

/** `posters` are the roles that may write in a read-only room, whether held in the workspace or in the room. */
export function isReadOnly(
	room: { archived?: boolean | null; ro?: boolean | null; muted?: Names; unmuted?: Names; roles?: Names },
	{ username = '', roles }: Writer,
	posters: Names = null
): boolean {
	if (room.archived || room.muted?.includes(username)) return true;
	if (!room.ro || room.unmuted?.includes(username)) return false;
	return !posters?.some(role => roles?.includes(role) || room.roles?.includes(role));
}

export const isBlocked = (
	room: { t?: string; blocked?: boolean | null; blocker?: boolean | null } | null | undefined
): boolean => room?.t === SubscriptionType.DIRECT && Boolean(room.blocked || room.blocker);
