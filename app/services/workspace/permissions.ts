/** Which roles may do what in the workspace. */
import { Q } from '@nozbe/watermelondb';
import database, { activeDatabase } from '@/database/manager';
import { PERMISSIONS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import { isServerBelow } from '@/server/isServerAtLeast';
import { Sdk } from '@/server/service';
import { setPermissions as setPermissionsAction } from '@/store/actions/permissions';
import { store } from '@/store/holder';
import { type Changes, storeChanges } from './storeChanges';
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

interface PermissionRecord {
	readonly _id: string;
	readonly roles: readonly string[];
	readonly _updatedAt: string;
}

interface PermissionChanges extends Changes<PermissionRecord> {
	readonly success: boolean;
}

/** Fetches what has changed since the last time, and follows later changes. */
export async function getPermissions(): Promise<void> {
	try {
		const workspace = connectedWorkspace();
		void Sdk.subscribeOnce('stream-notify-logged', 'permissions-changed');
		const { success, ...changes } = await fetchChanges(workspace);
		const isNews = success && (await storeChanges(workspace.database.get(PERMISSIONS_TABLE), changes));
		if (isNews && workspace.isCurrent()) await setPermissions();
	} catch (error) {
		log(error);
	}
}

/** Fills the store with what the active workspace's database remembers. */
export async function setPermissions(): Promise<void> {
	const workspace = activeDatabase();
	const supported = Q.where('id', Q.oneOf([...SUPPORTED_PERMISSIONS]));
	const rows = await workspace.get(PERMISSIONS_TABLE).query(supported).fetch();
	if (database.active !== workspace) return;
	store.dispatch(setPermissionsAction(Object.fromEntries(rows.map(({ id, roles }) => [id, roles ?? []]))));
}

async function fetchChanges(workspace: ConnectedWorkspace): Promise<Partial<PermissionChanges>> {
	if (isServerBelow('0.73.0')) {
		const { success, permissions } = await workspace.get<{ success: boolean; permissions: PermissionRecord[] }>(
			'permissions.list'
		);
		return { success, update: permissions };
	}
	const updatedSince = getUpdatedSince(await workspace.database.get(PERMISSIONS_TABLE).query().fetch());
	return workspace.get<PermissionChanges>('permissions.listAll', updatedSince ? { updatedSince } : {});
}
