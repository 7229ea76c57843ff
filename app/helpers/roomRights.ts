/** What the signed-in user may do in a room. */

import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import type { WorkspaceDatabase } from '@/database/workspaceDatabase';
import log from '@/lib/log';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { getUserSelector } from '@/store/selectors';
import type { LoginUser } from '@/store/types';

type Names = readonly string[] | null;

/** `holders` are the roles that have the permission. The user needs one of them, in the whole workspace or in the room. */
export const isPermitted = (holders: Names | undefined, ...roles: readonly (Names | undefined)[]): boolean =>
	holders?.some(role => roles.some(held => held?.includes(role))) ?? false;

const signedInUser = () => getUserSelector(store.getState());

/**
 * For each permission, given as the list of roles that hold it, whether the user of that workspace has it: by a role in the
 * whole of it or by one in the room.
 */
export async function hasPermission(
	permissions: readonly (readonly string[] | undefined)[],
	rid: string,
	{ database, user }: { readonly database: WorkspaceDatabase; readonly user: Partial<LoginUser> }
): Promise<boolean[]> {
	try {
		const room = await getSubscriptionByRoomId(rid, database);
		if (room) return permissions.map(holders => isPermitted(holders, user.roles, room.roles));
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
