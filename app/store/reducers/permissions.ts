import { PERMISSIONS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type Entries, mapOf, withEntry } from '../maps';

/** The ids of the roles that hold a permission, by the permission's id. */
type PermissionsState = Entries<readonly string[]>;

export const initialState: PermissionsState = mapOf();

export default function permissions(state = initialState, action: AppAction): PermissionsState {
	switch (action.type) {
		case PERMISSIONS.SET:
			return mapOf(action.permissions);
		case PERMISSIONS.UPDATE:
			return withEntry(state, action.payload.id, action.payload.roles);
		default:
			return state;
	}
}
