/** Which roles may do what in the workspace. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { PERMISSIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { type Checked, checkOrThrow, texts, time } from '@/lib/schema';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isServerBelow } from '@/server/isServerAtLeast';
import { setPermissions as setPermissionsAction } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { PERMISSION_NAMES } from '@/store/permissionNames';
import { changesOf, storeChanges } from './storeChanges';
import { getUpdatedSince } from './updatedSince';

const permissionRecord = v.looseObject({ _id: v.string(), roles: texts, _updatedAt: v.optional(time) });

const allPermissions = v.looseObject({
	success: v.optional(v.boolean()),
	permissions: v.optional(v.array(permissionRecord))
});

const permissionChanges = v.looseObject({ success: v.optional(v.boolean()), ...changesOf(permissionRecord) });

/** Fetches what has changed since the last time, and follows later changes. */
export async function getPermissions(): Promise<void> {
	try {
		const workspace = connectedWorkspace();
		void workspace.subscribeOnce('stream-notify-logged', 'permissions-changed');
		const { success, ...changes } = await fetchChanges(workspace);
		const isNews = success && (await storeChanges(workspace.database.get(PERMISSIONS_TABLE), changes));
		if (isNews) await setPermissions(workspace);
	} catch (error) {
		log(error);
	}
}

/** Fills the store with what the workspace's database remembers. */
export async function setPermissions(workspace = connectedWorkspace()): Promise<void> {
	const supported = Q.where('id', Q.oneOf([...PERMISSION_NAMES]));
	const rows = await workspace.database.get(PERMISSIONS_TABLE).query(supported).fetch();
	if (!workspace.isCurrent()) return;
	store.dispatch(setPermissionsAction(Object.fromEntries(rows.map(({ id, roles }) => [id, roles ?? []]))));
}

async function fetchChanges(workspace: ConnectedWorkspace): Promise<Checked<typeof permissionChanges>> {
	if (isServerBelow('0.73.0')) {
		const reply = await workspace.get('permissions.list');
		const { success, permissions } = checkOrThrow(allPermissions, reply, 'permissions.list');
		return { success, update: permissions };
	}
	const updatedSince = getUpdatedSince(await workspace.database.get(PERMISSIONS_TABLE).query().fetch());
	const reply = await workspace.get('permissions.listAll', updatedSince ? { updatedSince } : {});
	return checkOrThrow(permissionChanges, reply, 'permissions.listAll');
}
