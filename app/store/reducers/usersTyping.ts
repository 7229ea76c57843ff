/*
 * Keeps each typing user once, in the order they started. A repeated add or the removal of an
 * absent name returns the same list, so nothing is redrawn.
 */
import { USERS_TYPING } from '../actionTypes';
import type { AppAction } from '../appAction';
import { without } from '../patch';

/** The names of those who are typing in the open room. */
type UsersTypingState = readonly string[];

export const initialState: UsersTypingState = [];

export default function usersTyping(state = initialState, action: AppAction): UsersTypingState {
	switch (action.type) {
		case USERS_TYPING.ADD:
			return state.includes(action.username) ? state : [...state, action.username];
		case USERS_TYPING.REMOVE:
			return without(state, username => username === action.username);
		case USERS_TYPING.CLEAR:
			return initialState;
		default:
			return state;
	}
}
