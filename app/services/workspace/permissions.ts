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
import { changesOf, storeChanges } from './storeChanges';
import { getUpdatedSince } from './updatedSince';

/** The permissions that the app asks about; the database keeps all others too. */
const SUPPORTED_PERMISSIONS = [
	'add-user-to-any-c-room',
	'add-user-to-any-p-room',
	'add-user-to-joined-room',
	'add-team-channel',
	'archive-room',
	'auto-translate',
	'create-invite-links',
	'create-c',
	'create-p',
	'create-d',
	'start-discussion',
	'start-discussion-other-user',
	'create-team',
	'delete-c',
	'delete-message',
	'delete-p',
	'delete-team',
	'edit-message',
	'edit-room',
	'edit-team-member',
	'edit-team-channel',
	'force-delete-message',
	'mute-user',
	'pin-message',
	'post-readonly',
	'remove-user',
	'remove-team-channel',
	'set-leader',
	'set-moderator',
	'set-owner',
	'set-react-when-readonly',
	'set-readonly',
	'toggle-room-e2e-encryption',
	'transfer-livechat-guest',
	'unarchive-room',
	'view-broadcast-member-list',
	'view-privileged-setting',
	'view-room-administration',
	'view-statistics',
	'view-user-administration',
	'view-all-teams',
	'view-all-team-channels',
	'convert-team',
	'edit-omnichannel-contact',
	'edit-livechat-room-customfields',
	'view-canned-responses',
	'mobile-upload-file',
	'delete-own-message',
	'call-management',
	'test-push-notifications',
	'move-room-to-team',
	'create-team-channel',
	'create-team-group',
	'delete-team-channel',
	'delete-team-group',
	'mention-all',
	'mention-here',
	'allow-internal-voice-calls',
	'allow-external-voice-calls'
] as const;

export type PermissionName = (typeof SUPPORTED_PERMISSIONS)[number];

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
	const supported = Q.where('id', Q.oneOf([...SUPPORTED_PERMISSIONS]));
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
