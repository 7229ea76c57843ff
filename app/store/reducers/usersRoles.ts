/*
 * Holds users with their roles. A set stores the given list itself, uncopied, so it mustn't be
 * changed afterwards.
 */
import { USERS_ROLES } from '../actionTypes';
import type { AppAction } from '../appAction';
import type { PublicUserRoles } from '../types';

type UsersRolesState = readonly PublicUserRoles[];

export const initialState: UsersRolesState = [];

export default function usersRoles(state = initialState, action: AppAction): UsersRolesState {
	return action.type === USERS_ROLES.SET ? action.usersRoles : state;
}
