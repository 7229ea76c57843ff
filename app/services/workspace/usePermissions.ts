import { useEffect, useMemo, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { createSelector } from 'reselect';
import { loadedRoom, queryRoom } from '@/database/lookups/subscriptions';
import { isPermitted } from '@/helpers/roomRights';
import type { PermissionName } from '@/store/permissionNames';
import type { RootState } from '@/store/rootReducer';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';

/** The roles that hold each of the permissions; nothing for one that the workspace hasn't sent. */
const getPermissionsSelector = createSelector(
	[(state: RootState) => state.permissions, (_state: RootState, ids: readonly PermissionName[]) => ids],
	(permissions, ids): readonly (readonly string[] | undefined)[] => ids.map(id => permissions[id])
);

const NO_ROLES: readonly string[] = [];

/**
 * Whether the signed-in user holds each of the permissions, by a role in the whole workspace or in the room. Until the
 * room's row has been read, the workspace's roles alone count.
 */
export function usePermissions(ids: readonly PermissionName[], rid?: string): boolean[] {
	const userRoles = useAppSelector(state => getUserSelector(state)?.roles ?? NO_ROLES, shallowEqual);
	const holders = useAppSelector(state => getPermissionsSelector(state, ids), shallowEqual);
	const roomRoles = useRoomRoles(rid);
	return useMemo(() => holders.map(list => isPermitted(list, userRoles, roomRoles)), [holders, userRoles, roomRoles]);
}

/** The same list for as long as its content is the same: a room's row changes with every message. */
function useRoomRoles(rid?: string): readonly string[] {
	const [roles, setRoles] = useState(() => knownRoles(rid));
	useEffect(() => {
		const rows = rid && queryRoom(rid);
		if (!rows) return;
		// The user may join the room, or lose it, while its screen is open.
		const watch = rows.observeWithColumns(['roles']).subscribe(([room]) => {
			const next = inOrder(room?.roles);
			setRoles(known => (shallowEqual(known, next) ? known : next));
		});
		return () => {
			watch.unsubscribe();
			setRoles(NO_ROLES);
		};
	}, [rid]);
	return roles;
}

/** A room that is in the rooms list has been read already, and what depends on its roles needn't be drawn twice. */
function knownRoles(rid?: string): readonly string[] {
	const room = rid && loadedRoom(rid);
	return room ? inOrder(room.roles) : NO_ROLES;
}

const inOrder = (roles?: readonly string[] | null): readonly string[] => [...(roles ?? [])].sort();
