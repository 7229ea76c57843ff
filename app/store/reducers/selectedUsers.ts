/*
 * Collects the users picked in a form, in the order of picking, with a flag for work under way. A
 * reset drops both.
 */
import { SELECTED_USERS } from '../actionTypes';
import type { AppAction } from '../appAction';
import { patch, without } from '../patch';
import type { SelectedUser } from '../types';

interface SelectedUsersState {
	readonly users: readonly SelectedUser[];
	readonly loading: boolean;
}

export const initialState: SelectedUsersState = { users: [], loading: false };

export default function selectedUsers(state = initialState, action: AppAction): SelectedUsersState {
	switch (action.type) {
		case SELECTED_USERS.ADD_USER:
			return { ...state, users: [...state.users, action.user] };
		case SELECTED_USERS.REMOVE_USER:
			// Users are matched by `name`, so every entry with that name goes. If none has it, the
			// state stays the same value.
			return patch(state, { users: without(state.users, user => user.name === action.user.name) });
		case SELECTED_USERS.SET_LOADING:
			return patch(state, { loading: action.loading });
		case SELECTED_USERS.RESET:
			return initialState;
		default:
			return state;
	}
}
