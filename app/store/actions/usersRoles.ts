/*
 * Makes the action that carries a list of users' public roles.
 */
import { USERS_ROLES } from '../actionTypes';
import type { PublicUserRoles } from '../types';

export const setUsersRoles = (usersRoles: readonly PublicUserRoles[]) => ({ type: USERS_ROLES.SET, usersRoles });
