/*
 * Keeps users' presence by id. A batch is laid over what is known: a user it names is replaced
 * whole, while users it leaves out keep their last presence.
 */
import { ACTIVE_USERS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { type Entries, mapOf } from '../maps';
import type { Presence } from '../types';

/** By user id. */
type ActiveUsersState = Entries<Presence>;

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
