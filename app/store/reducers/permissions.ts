/*
 * Holds the roles that each permission is granted to, by permission id. A set replaces the whole
 * record; an update replaces one permission's roles and doesn't merge them.
 */
import { PERMISSIONS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { mapOf, withEntry } from '../maps';
import type { Permissions } from '../permissionNames';

export const initialState: Permissions = mapOf();

export default function permissions(state = initialState, action: AppAction): Permissions {
	switch (action.type) {
		case PERMISSIONS.SET:
			return mapOf(action.permissions);
		case PERMISSIONS.UPDATE:
			return withEntry(state, action.payload.id, action.payload.roles);
		default:
			return state;
	}
}
