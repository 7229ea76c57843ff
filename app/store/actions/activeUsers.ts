/*
 * Makes the actions that set people's presence, as a keyed record, or clear it.
 */
import { ACTIVE_USERS } from '../actionTypes';
import type { Presence } from '../types';

export const setActiveUsers = (activeUsers: Readonly<Record<string, Presence>>) => ({
	type: ACTIVE_USERS.SET,
	activeUsers
});

export const clearActiveUsers = () => ({ type: ACTIVE_USERS.CLEAR });
