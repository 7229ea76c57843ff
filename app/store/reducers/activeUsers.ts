import { ACTIVE_USERS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { mapOf, type ReadonlyMap } from '../maps';
import type { Presence } from '../types';

/** By user id. */
export type ActiveUsersState = ReadonlyMap<Presence>;

export const initialState: ActiveUsersState = mapOf();

export default function activeUsers(state = initialState, action: AppAction): ActiveUsersState {
	switch (action.type) {
		case ACTIVE_USERS.SET:
			return mapOf(state, action.activeUsers);
		case ACTIVE_USERS.CLEAR:
			return initialState;
		default:
			return state;
	}
}
