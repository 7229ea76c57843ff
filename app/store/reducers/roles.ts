/*
 * Keeps role descriptions for display. A set replaces them all; updates and removals touch one
 * role.
 */
import { ROLES } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type Entries, mapOf, withEntry, withoutEntry } from '../maps';

/** A role's description by its id. */
type RolesState = Entries<string>;

export const initialState: RolesState = mapOf();

export default function roles(state = initialState, action: AppAction): RolesState {
	switch (action.type) {
		case ROLES.SET:
			return mapOf(action.roles);
		case ROLES.UPDATE:
			// A role without a description is shown by its id: id "owner" with an empty `desc`
			// stores "owner".
			return withEntry(state, action.payload.id, action.payload.desc || action.payload.id);
		case ROLES.REMOVE:
			return withoutEntry(state, action.payload.id);
		default:
			return state;
	}
}
