/*
 * Makes the actions that set, update or remove roles; an update without `desc` carries it as
 * undefined.
 */
import { ROLES } from '../actionTypes';

export const setRoles = (roles: Readonly<Record<string, string>>) => ({ type: ROLES.SET, roles });

export const updateRoles = (id: string, desc?: string) => ({ type: ROLES.UPDATE, payload: { id, desc } });

export const removeRoles = (id: string) => ({ type: ROLES.REMOVE, payload: { id } });
