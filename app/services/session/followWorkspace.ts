/** The events by which a workspace keeps the store and the database in step with itself. */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { copyFields } from '@/database/models/columns';
import { storeRecords } from '@/database/storeRecords';
import { PERMISSIONS_TABLE, SETTINGS_TABLE, USERS_TABLE } from '@/database/tables';
import { type Checked, checkOrThrow, texts } from '@/lib/schema';
import { STATUSES } from '@/lib/statuses';
import { type ConnectedWorkspace, connectedWorkspace } from '@/server/connectedWorkspace';
import type { StreamHandle } from '@/server/sdk/driver';
import type { Frame } from '@/server/sdk/frames';
import { Sdk } from '@/server/service';
import { defaultSettings } from '@/services/workspace/defaultSettings';
import { setPresenceCap } from '@/services/workspace/presenceCap';
import { parseSettings, settingEntry, valueColumns } from '@/services/workspace/publicSettings';
import { rememberSettings } from '@/services/workspace/rememberedSettings';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { logout, setUser } from '@/store/actions/login';
import { updatePermission } from '@/store/actions/permissions';
import { updateSettings } from '@/store/actions/settings';
import { noteChangedAvatar } from '@/store/changedAvatars';
import { store } from '@/store/holder';
import { PERMISSION_NAMES } from '@/store/permissionNames';
import type { Presence } from '@/store/types';
import { _setUser, bufferPresence, sentExpiry, toPresence } from '../workspace/presence';
import { onRolesChanged } from '../workspace/roles';

/** What the events of a stream are about, found in their names. */
type Handlers = Readonly<Record<string, (args: unknown) => unknown>>;

/** Listens for the connected workspace, and writes to its database even when the user has switched meanwhile. */
export function followWorkspace(): Promise<StreamHandle>[] {
	const workspace = connectedWorkspace();
	const onEvents = (stream: string, handlers: Handlers) =>
		Sdk.onStreamData(stream, ({ fields }: Frame) => {
			const handler = Object.keys(handlers).find(name => fields?.eventName?.includes(name));
			return handler && handlers[handler]?.(fields?.args);
		});

	return [
		Sdk.onStreamData('users', _setUser),
		onEvents('stream-notify-all', {
			'public-settings-changed': args => {
				const [, setting] = checkOrThrow(settingChange, args, 'public-settings-changed');
				return changeSetting(workspace, setting);
			}
		}),
		Sdk.onStreamData('stream-roles', onRolesChanged),
		Sdk.onStreamData('stream-user-presence', ({ fields }: Frame) => {
			const { uid, args } = checkOrThrow(presenceChange, fields, 'stream-user-presence');
			changePresence(uid, args[0]);
		}),
		onEvents('stream-notify-logged', {
			'user-status': args => {
				const [[userId, ...sent]] = checkOrThrow(statusChange, args, 'user-status');
				const presence = readStatus(sent);
				bufferPresence(userId, presence);
				changeOwnPresence(userId, presence);
			},
			updateAvatar: args => changeAvatar(workspace, checkOrThrow(avatarChange, args, 'updateAvatar')[0]),
			'permissions-changed': args => {
				const [, permission] = checkOrThrow(permissionChange, args, 'permissions-changed');
				return changePermission(workspace, permission);
			},
			'Users:NameChanged': args =>
				storeRecords(workspace.database.get(USERS_TABLE), {
					records: checkOrThrow(nameChange, args, 'Users:NameChanged').slice(0, 1),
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

const settingChange = v.looseTuple([v.unknown(), settingEntry]);

const permissionChange = v.looseTuple([v.unknown(), v.looseObject({ _id: v.string(), roles: texts })]);

/** A user's, or without a user name a room's. */
const avatarChange = v.looseTuple([v.looseObject({ username: v.optional(v.string()), etag: v.optional(v.string()) })]);

const nameChange = v.array(v.looseObject({ _id: v.string() }));

const userName = v.unknown();

const sentStatus = [
	userName,
	v.number(),
	v.optional(v.string()),
	v.optional(v.string()),
	v.optional(sentExpiry)
] as const;

const presenceChange = v.looseObject({ uid: v.string(), args: v.looseTuple([v.looseTuple(sentStatus)]) });

const statusChange = v.looseTuple([v.looseTuple([v.string(), ...sentStatus])]);

type SentStatus = Checked<typeof presenceChange>['args'][0];

const readStatus = ([, status, statusText, statusSource, statusExpiresAt]: SentStatus): Presence =>
	toPresence({ status: STATUSES[status], statusText, statusSource, statusExpiresAt });

function changePresence(userId: string, sent: SentStatus): void {
	const presence = readStatus(sent);
	store.dispatch(setActiveUsers({ [userId]: presence }));
	changeOwnPresence(userId, presence);
}

function changeOwnPresence(userId: string, presence: Presence): void {
	if (userId === store.getState().login.user.id) store.dispatch(setUser(presence));
}

async function changeSetting(
	{ server, database, isCurrent }: ConnectedWorkspace,
	setting: Checked<typeof settingEntry>
): Promise<void> {
	const { _id } = setting;
	if (!defaultSettings.has(_id)) return console.warn(`Setting with _id '${_id}' is not present in defaultSettings.`);
	const settings = parseSettings([setting]);
	const row = await database.get(SETTINGS_TABLE).find(_id);
	await database.write(() => row.update(() => copyFields(row, valueColumns(setting, settings))));
	if (!isCurrent()) return;
	store.dispatch(updateSettings(_id, settings[_id]));
	if (_id === 'Presence_broadcast_disabled') setPresenceCap(settings[_id] ?? false);
	// A screen lock that is forced from now on takes both of its settings.
	await rememberSettings(server, store.getState().settings);
}

async function changePermission(
	{ database, isCurrent }: ConnectedWorkspace,
	{ _id, roles }: Checked<typeof permissionChange>[1]
): Promise<void> {
	const [row] = await database.get(PERMISSIONS_TABLE).query(Q.where('id', _id)).fetch();
	if (!row) return;
	await database.write(() => row.update(() => copyFields(row, { roles })));
	const known = PERMISSION_NAMES.find(name => name === _id);
	if (known && isCurrent()) store.dispatch(updatePermission(known, roles));
}

async function changeAvatar(
	{ server, database }: ConnectedWorkspace,
	{ username, etag }: Checked<typeof avatarChange>[0]
): Promise<void> {
	if (!username) return;
	noteChangedAvatar(server, username, etag);
	if (username === store.getState().login.user.username) store.dispatch(setUser({ avatarETag: etag }));
	const [row] = await database.get(USERS_TABLE).query(Q.where('username', username)).fetch();
	if (row) await database.write(() => row.update(() => copyFields(row, { avatarETag: etag })));
}
