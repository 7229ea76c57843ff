/** The events by which a workspace keeps the store and the database in step with itself. */
import { Q } from '@nozbe/watermelondb';
import { copyFields } from '@/database/models/columns';
import { storeRecords } from '@/database/storeRecords';
import { PERMISSIONS_TABLE, SETTINGS_TABLE, USERS_TABLE } from '@/database/tables';
import { STATUSES } from '@/lib/statuses';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import type { StreamHandle } from '@/server/sdk/driver';
import type { Frame } from '@/server/sdk/frames';
import { Sdk } from '@/server/service';
import { defaultSettings } from '@/services/workspace/defaultSettings';
import { setPresenceCap } from '@/services/workspace/presenceCap';
import { parseSettings, valueColumns } from '@/services/workspace/publicSettings';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { logout, setUser } from '@/store/actions/login';
import { updatePermission } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Presence } from '@/store/types';
import { _setUser, bufferPresence, type SentPresence, toPresence } from '../workspace/presence';
import { onRolesChanged } from '../workspace/roles';

/** What the events of a stream are about, found in their names. */
type Handlers = Readonly<Record<string, (args: readonly unknown[]) => unknown>>;

/** Listens for the connected workspace, and writes to its database even when the user has switched meanwhile. */
export function followWorkspace(): Promise<StreamHandle>[] {
	const workspace = connectedWorkspace();
	const onEvents = (stream: string, handlers: Handlers) =>
		Sdk.onStreamData(stream, ({ fields }: Frame) => {
			const handler = Object.keys(handlers).find(name => fields?.eventName?.includes(name));
			return handler && handlers[handler]?.(fields?.args ?? []);
		});

	return [
		Sdk.onStreamData('users', _setUser),
		onEvents('stream-notify-all', {
			'public-settings-changed': ([, setting]) => changeSetting(workspace, setting as ChangedSetting)
		}),
		Sdk.onStreamData('stream-roles', onRolesChanged),
		Sdk.onStreamData('stream-user-presence', ({ fields }: Frame) =>
			changePresence(String(fields?.uid), fields?.args?.[0] as [username: string, ...SentStatus])
		),
		onEvents('stream-notify-logged', {
			'user-status': ([status]) => {
				const [userId, , ...sent] = status as [userId: string, username: string, ...SentStatus];
				const presence = readStatus(sent);
				bufferPresence(userId, presence);
				changeOwnPresence(userId, presence);
			},
			updateAvatar: ([avatar]) => changeAvatar(workspace, avatar as ChangedAvatar),
			'permissions-changed': ([, permission]) => changePermission(workspace, permission as ChangedPermission),
			'Users:NameChanged': ([user]) =>
				storeRecords(workspace.database.get(USERS_TABLE), {
					records: [user as { readonly _id: string }],
					idOf: ({ _id }) => _id
				})
		}),
		Sdk.onStreamData('stream-force_logout', () => {
			// Once another workspace is selected, a logout would be about that one.
			const isSelected = store.getState().server.server === workspace.client.client.host;
			if (isSelected) store.dispatch(logout(true, 'Logged_out_by_server'));
		})
	];
}

interface ChangedSetting {
	readonly _id: string;
	readonly value: unknown;
}

interface ChangedPermission {
	readonly _id: string;
	readonly roles: readonly string[];
}

/** A user's, or without a user name a room's. */
interface ChangedAvatar {
	readonly username?: string;
	readonly etag?: string;
}

type SentStatus = [status: number, text?: string, source?: string, expiresAt?: SentPresence['statusExpiresAt']];

const readStatus = ([status, statusText, statusSource, statusExpiresAt]: SentStatus): Presence =>
	toPresence({ status: STATUSES[status], statusText, statusSource, statusExpiresAt });

function changePresence(userId: string, [, ...sent]: readonly [username: string, ...SentStatus]): void {
	const presence = readStatus(sent);
	store.dispatch(setActiveUsers({ [userId]: presence }));
	changeOwnPresence(userId, presence);
}

function changeOwnPresence(userId: string, presence: Presence): void {
	if (userId === store.getState().login.user.id) store.dispatch(setUser(presence));
}

async function changeSetting(
	{ database, isCurrent }: ConnectedWorkspace,
	{ _id, value }: ChangedSetting
): Promise<void> {
	if (!defaultSettings.has(_id)) return console.warn(`Setting with _id '${_id}' is not present in defaultSettings.`);
	const row = await database.get(SETTINGS_TABLE).find(_id);
	await database.write(() => row.update(() => copyFields(row, valueColumns(value))));
	if (!isCurrent()) return;
	store.dispatch(updateSettings(_id, parseSettings([{ _id, value }])[_id]));
	if (_id === 'Presence_broadcast_disabled') setPresenceCap(Boolean(value));
}

async function changePermission(
	{ database, isCurrent }: ConnectedWorkspace,
	{ _id, roles }: ChangedPermission
): Promise<void> {
	const [row] = await database.get(PERMISSIONS_TABLE).query(Q.where('id', _id)).fetch();
	if (!row) return;
	await database.write(() => row.update(() => copyFields(row, { roles })));
	if (isCurrent()) store.dispatch(updatePermission(_id, roles));
}

async function changeAvatar({ database }: ConnectedWorkspace, { username, etag }: ChangedAvatar): Promise<void> {
	if (!username) return;
	if (username === store.getState().login.user.username) store.dispatch(setUser({ avatarETag: etag }));
	const [row] = await database.get(USERS_TABLE).query(Q.where('username', username)).fetch();
	if (row) await database.write(() => row.update(() => copyFields(row, { avatarETag: etag })));
}
