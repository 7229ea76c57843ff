/** The roles of the workspace and the labels by which people see them. */
import * as v from 'valibot';
import { findOrNull } from '@/database/lookups/findOrNull';
import { activeDatabase } from '@/database/manager';
import { copyFields } from '@/database/models/columns';
import type { Role } from '@/database/models/workspace/Role';
import { storeRecords } from '@/database/storeRecords';
import { ROLES_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { checkOrThrow } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { removeRoles, setRoles as setRolesAction, updateRoles } from '@/store/actions/roles';
import { store } from '@/store/holder';

/**
 * Shared by the reply and the event, so both are held to the same types; only the id is required.
 */
const roleFields = { _id: v.string(), name: v.optional(v.string()), description: v.optional(v.string()) };

const rolesReply = v.looseObject({
	success: v.optional(v.boolean()),
	roles: v.optional(v.array(v.looseObject(roleFields)))
});

const roleChange = v.looseTuple([v.looseObject({ ...roleFields, type: v.string() })]);

/** The names of roles have no column; they are known from the first fetch until the app ends. */
const names = new WeakMap<Role, string>();

/** Fetches all roles. One that the workspace has deleted meanwhile stays until its own event says so. */
export async function getRoles(workspace: ConnectedWorkspace): Promise<void> {
	try {
		const { success, roles } = checkOrThrow(rolesReply, await workspace.get('roles.list'), 'roles.list');
		// A refused or empty answer leaves the stored roles and their labels as they were.
		if (!success || !roles?.length) return;
		await storeRecords(workspace.database.get(ROLES_TABLE), {
			records: roles,
			idOf: role => role._id,
			fill: (row, role) => {
				copyFields(row, role);
				// The name must be noted before setRoles below works out the labels. A role that
				// comes without one keeps the name noted earlier.
				if (role.name) names.set(row, role.name);
			}
		});
		// Labels are built from the rows, not from the answer, so roles that the answer lacks keep
		// theirs.
		await setRoles(workspace);
	} catch (error) {
		log(error);
	}
}

/** Fills the store with what the workspace's database remembers. */
export async function setRoles(workspace: ConnectedWorkspace): Promise<void> {
	const rows = await workspace.database.get(ROLES_TABLE).query().fetch();
	// The user may have switched during the query. The rows belong to this workspace's database,
	// but the store shows only the current one.
	if (!workspace.isCurrent()) return;
	store.dispatch(setRolesAction(Object.fromEntries(rows.map(row => [row.id, labelOf(row)]))));
}

export const roleEvents: StreamEvents<ConnectedWorkspace> = {
	stream: 'stream-roles',
	events: {
		roles: streamEvent(roleChange, async ([{ type, _id, description }], workspace) => {
			if (type.includes('changed')) await changeRole(workspace, _id, description);
			else if (type.includes('removed')) await removeRole(workspace, _id);
		})
	}
};

export async function getRoleById(id: string): Promise<Role | null> {
	return findOrNull(activeDatabase().get(ROLES_TABLE), id);
}

/**
 * An empty description counts as none: '' with the name 'Reviewers' gives 'Reviewers', and with no
 * known name the id.
 */
const labelOf = (role: Role): string => role.description || names.get(role) || role.id;

async function changeRole({ database, isCurrent }: ConnectedWorkspace, id: string, description = ''): Promise<void> {
	// A missing description is stored as an empty one. The id comes from the event, as the record
	// itself carries none.
	await storeRecords(database.get(ROLES_TABLE), { records: [{ description }], idOf: () => id });
	if (isCurrent()) store.dispatch(updateRoles(id, description || id));
}

async function removeRole({ database, isCurrent }: ConnectedWorkspace, id: string): Promise<void> {
	// Finding and deleting share one write, so no other write can come between them. The result
	// tells whether there was a role, and without one the store is left alone.
	const isRemoved = await database.write(async () => {
		const role = await findOrNull(database.get(ROLES_TABLE), id);
		await role?.destroyPermanently();
		return role !== null;
	});
	if (isRemoved && isCurrent()) store.dispatch(removeRoles(id));
}
