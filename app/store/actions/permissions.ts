import { PERMISSIONS } from '../actionTypes';

export const setPermissions = (permissions: Readonly<Record<string, readonly string[]>>) => ({
	type: PERMISSIONS.SET,
	permissions
});

export const updatePermission = (id: string, roles: readonly string[]) => ({
	type: PERMISSIONS.UPDATE,
	payload: { id, roles }
});
