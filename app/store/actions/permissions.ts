/*
 * Makes the actions that set the roles behind permissions, for a whole record or for one `id`.
 */
import { PERMISSIONS } from '../actionTypes';
import type { PermissionName, Permissions } from '../permissionNames';

export const setPermissions = (permissions: Permissions) => ({ type: PERMISSIONS.SET, permissions });

export const updatePermission = (id: PermissionName, roles: readonly string[]) => ({
	type: PERMISSIONS.UPDATE,
	payload: { id, roles }
});
