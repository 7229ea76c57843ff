/** Which roles may do what in the workspace. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { copyFields } from '@/database/models/columns';
import { PERMISSIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { type Checked, checkOrThrow, texts, time } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { setPermissions as setPermissionsAction, updatePermission } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { PERMISSION_NAMES } from '@/store/permissionNames';
import { changesOf, storeChanges } from './storeChanges';
import { getUpdatedSince } from './updatedSince';

const permissionRecord = v.looseObject({ _id: v.string(), roles: texts, _updatedAt: v.optional(time) });

const allPermissions = v.looseObject({
	success: v.optional(v.boolean()),
	permissions: v.optional(v.array(permissionRecord))
});

/**
 * Here the lists of changes stand beside success at the top of the reply, unlike the emoji, which
 * have theirs one level deeper.
 */
const permissionChanges = v.looseObject({ success: v.optional(v.boolean()), ...changesOf(permissionRecord) });

/**
 * The event's arguments come as a list: the first is accepted whatever it is, and the second holds
 * the permission.
 */
const permissionChange = v.looseTuple([v.unknown(), v.looseObject({ _id: v.string(), roles: texts })]);

/**
 * The event brings the complete new roles, so they are applied directly, without another fetch.
 */
export const permissionEvents: StreamEvents<ConnectedWorkspace> = {
	stream: 'stream-notify-logged',
	events: {
		'permissions-changed': streamEvent(permissionChange, ([, permission], workspace) =>
			changePermission(workspace, permission)
		)
	}
};

/** Fetches what has changed since the last time, and follows later changes. */
export async function getPermissions(workspace: ConnectedWorkspace): Promise<void> {
	try {
		// Not awaited, and begun before the fetch: the request needn't wait for the subscription,
		// and changes are followed even if the fetch fails.
		void workspace.follow(permissionEvents);
		// Taking success out leaves in changes just what storeChanges is to work on.
		const { success, ...changes } = await fetchChanges(workspace);
		// Without success nothing is stored, and the store isn't touched either.
		const isNews = success && (await storeChanges(workspace.database.get(PERMISSIONS_TABLE), changes));
		if (isNews) await setPermissions(workspace);
	} catch (error) {
		log(error);
	}
}

/** Fills the store with what the workspace's database remembers. */
export async function setPermissions(workspace: ConnectedWorkspace): Promise<void> {
	// The database holds all permissions that the workspace sent, but the store gets only those in
	// PERMISSION_NAMES.
	const supported = Q.where('id', Q.oneOf([...PERMISSION_NAMES]));
	const rows = await workspace.database.get(PERMISSIONS_TABLE).query(supported).fetch();
	// Checked after the query, because the user may have gone to another workspace in the
	// meantime.
	if (!workspace.isCurrent()) return;
	// A row without roles becomes an empty list, so nobody has that permission.
	store.dispatch(setPermissionsAction(Object.fromEntries(rows.map(({ id, roles }) => [id, roles ?? []]))));
}

async function fetchChanges(workspace: ConnectedWorkspace): Promise<Checked<typeof permissionChanges>> {
	if (workspace.isBelow('0.73.0')) {
		const reply = await workspace.get('permissions.list');
		const { success, permissions } = checkOrThrow(allPermissions, reply, 'permissions.list');
		// All permissions pass as updates and no removals are given, so what such a workspace has
		// deleted stays in the database.
		return { success, update: permissions };
	}
	const updatedSince = getUpdatedSince(await workspace.database.get(PERMISSIONS_TABLE).query().fetch(), workspace);
	// On the first fetch the time is left out altogether rather than sent empty, and the workspace
	// answers with everything.
	const reply = await workspace.get('permissions.listAll', updatedSince ? { updatedSince } : {});
	return checkOrThrow(permissionChanges, reply, 'permissions.listAll');
}

async function changePermission(
	{ database, isCurrent }: ConnectedWorkspace,
	{ _id, roles }: Checked<typeof permissionChange>[1]
): Promise<void> {
	// A query gives an empty list for an unknown id, where find would reject. A change to a
	// permission that isn't stored is dropped here.
	const [row] = await database.get(PERMISSIONS_TABLE).query(Q.where('id', _id)).fetch();
	if (!row) return;
	// WatermelonDB allows an update only inside a write.
	await database.write(() => row.update(() => copyFields(row, { roles })));
	// The database takes the change in any case; the store only if the name is a supported one and
	// the workspace is still the current one after the write.
	const known = PERMISSION_NAMES.find(name => name === _id);
	if (known && isCurrent()) store.dispatch(updatePermission(known, roles));
}
