/** What the signed-in user may do in a room. */
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import log from '@/lib/log';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';

type Names = readonly string[] | null;

/** `holders` are the roles that have the permission. The user needs one of them, in the whole workspace or in the room. */
export const isPermitted = (holders: Names | undefined, ...roles: readonly (Names | undefined)[]): boolean =>
	holders?.some(role => roles.some(held => held?.includes(role))) ?? false;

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
			const roles = signedInUser()?.roles;
			return permissions.map(holders => isPermitted(holders, roles, subscription?.roles));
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
	return Boolean(settings.AutoTranslate_Enabled && isPermitted(permissions['auto-translate'], signedInUser()?.roles));
}

interface Writer {
	readonly username?: string;
	readonly roles?: Names;
}

/** `posters` are the roles that may write in a read-only room, whether held in the workspace or in the room. */
export function isReadOnly(
	room: RoomFields<'archived' | 'ro' | 'muted' | 'unmuted' | 'roles'>,
	{ username = '', roles }: Writer,
	posters: Names = null
): boolean {
	if (room.archived || room.muted?.includes(username)) return true;
	if (!room.ro || room.unmuted?.includes(username)) return false;
	return !isPermitted(posters, roles, room.roles);
}

export const isBlocked = (room: RoomFields<'t' | 'blocked' | 'blocker'> | null | undefined): boolean =>
	room?.t === SubscriptionType.DIRECT && Boolean(room.blocked || room.blocker);
