/**
 * Who is online. The people on the screen and those of direct messages are asked for in groups, and later changes
 * arrive over a stream that depends on the workspace's version.
 */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { storeRecords } from '@/database/storeRecords';
import { SUBSCRIPTIONS_TABLE, USERS_TABLE } from '@/database/tables';
import { inParts } from '@/lib/inParts';
import log from '@/lib/log';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { STATUSES } from '@/lib/statuses';
import { normalizeStatusExpiresAt } from '@/lib/text';
import { whenIdle } from '@/platform/whenIdle';
import { type ConnectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { keptFor } from '@/server/keptFor';
import type { Frame } from '@/server/sdk/frames';
import { type StreamEvents, streamEvent } from '@/server/streamEvents';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { setUser } from '@/store/actions/login';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { accountFields, type LoginUser, type Presence } from '@/store/types';
import { profileEvents } from './profileEvents';

/** When a status ends, as the server sends it. */
const sentExpiry = v.union([v.string(), v.date(), v.looseObject({ $date: v.union([v.number(), v.string()]) })]);

const statusFields = {
	status: v.optional(v.string()),
	statusText: v.optional(v.string()),
	statusSource: v.optional(v.string()),
	statusExpiresAt: v.optional(sentExpiry)
};

const sentPresence = v.looseObject(statusFields);

type SentPresence = Checked<typeof sentPresence>;

const presenceReply = v.looseObject({
	success: v.optional(v.boolean()),
	users: v.optional(v.array(v.looseObject({ _id: v.string(), ...statusFields })))
});

/** A frame of the realtime "users" collection. */
const userMessage = v.looseObject({
	id: v.string(),
	fields: v.optional(v.object({ ...accountFields.entries, ...statusFields })),
	cleared: v.unknown()
});

const userName = v.unknown();

const sentStatus = [
	userName,
	v.number(),
	v.optional(v.string()),
	v.optional(v.string()),
	v.optional(sentExpiry)
] as const;

const presenceChange = v.looseObject({ uid: v.string(), args: v.looseTuple([v.looseTuple(sentStatus)]) });

/** The feed of workspaces from 1.1.0 to 4.0: everybody's changes. */
const statusEvents: StreamEvents<ConnectedWorkspace> = {
	stream: 'stream-notify-logged',
	events: {
		'user-status': streamEvent(
			v.looseTuple([v.looseTuple([v.string(), ...sentStatus])]),
			([[userId, ...sent]], workspace) => {
				const presence = readStatus(sent);
				bufferPresence(userId, presence, workspace);
				changeOwnPresence(userId, presence);
			},
			workspace => workspace.isAtLeast('1.1.0') && workspace.isBelow('4.1.0')
		)
	}
};

/** How long requests for single users are collected: a list on the screen asks for all its people at once. */
const REQUEST_WINDOW = 2000;
/** How long changes are collected: old workspaces send them for everybody who is online. */
const FLUSH_INTERVAL = 10_000;
const ACTIVE_USERS_DELAY = 5000;
/** So many ids fit into an address, whatever stands between the app and the workspace. */
const PORTION = 100;

class Collected {
	/** The people to be asked for. */
	requested: string[] = [];
	isAskingSoon = false;
	/** The changes to be shown. */
	changed = new Map<string, Presence>();
	/** The people whose changes the workspace already sends. */
	readonly followed = new Set<string>();
	stopActiveUsers = (): void => {};
}

const collectedFor = keptFor(() => new Collected());

/** Soon brings the user's presence into the store. */
export function getUserPresence(userId: string): void {
	const workspace = currentWorkspace();
	if (!workspace) return;
	const known = collectedFor(workspace);
	if (userId) known.requested.push(userId);
	// The workspace refuses strangers. The login asks for the user's own presence, and for all others with it.
	if (known.isAskingSoon || !workspace.client.currentLogin) return;
	known.isAskingSoon = true;
	workspace.later(REQUEST_WINDOW, () => {
		const userIds = known.requested;
		known.requested = [];
		known.isAskingSoon = false;
		void getUsersPresence(userIds, workspace);
	});
}

/** Fails silently: whoever still misses somebody's presence asks again. */
export async function getUsersPresence(userIds: readonly string[], workspace: ConnectedWorkspace): Promise<void> {
	if (workspace.settings.Presence_broadcast_disabled || workspace.isBelow('1.1.0')) return;
	// Old workspaces tell about everybody at once.
	const portions = workspace.isBelow('3.0.0') ? [userIds] : inParts(userIds, PORTION);
	for (const portion of portions) {
		if (workspace.isCurrent()) await getPortion(workspace, portion).catch(() => {});
	}
}

async function getPortion(workspace: ConnectedWorkspace, userIds: readonly string[]): Promise<void> {
	const params = workspace.isBelow('3.0.0') ? {} : { ids: userIds.join(',') };
	const reply = await workspace.get('users.presence', params);
	const { success, users = [] } = checkOrThrow(presenceReply, reply, 'users.presence');
	if (!workspace.isCurrent()) return;
	if (!workspace.isBelow('4.1.0')) followUsers(workspace, userIds);
	if (!success) return;

	const sent = new Map(users.map(user => [user._id, user]));
	const presences = new Map(userIds.map(id => [id, toPresence(sent.get(id))]));
	const own = presences.get(workspace.user.id ?? '');
	if (own) store.dispatch(setUser(own));
	showPresences(workspace, presences);
	await storeRecords(workspace.database.get(USERS_TABLE), { records: users, idOf: ({ _id }) => _id });
}

export function subscribeUsersPresence(workspace: ConnectedWorkspace): void {
	if (workspace.isBelow('1.1.0')) {
		const known = collectedFor(workspace);
		known.stopActiveUsers();
		known.stopActiveUsers = workspace.later(ACTIVE_USERS_DELAY, () => workspace.client.subscribeRaw('activeUsers', []));
	}
	for (const events of [statusEvents, profileEvents]) workspace.follow(events).catch(log);
}

export async function refreshDmUsersPresence(workspace: ConnectedWorkspace): Promise<void> {
	const userIds = await getDirectMessageUserIds(workspace);
	if (userIds.length) await getUsersPresence(userIds, workspace);
}

async function getDirectMessageUserIds({ database, user }: ConnectedWorkspace): Promise<string[]> {
	try {
		const rooms = await database
			.get(SUBSCRIPTIONS_TABLE)
			.query(Q.where('t', SubscriptionType.DIRECT), Q.where('open', true), Q.where('archived', false))
			.fetch();
		return [...new Set(rooms.flatMap(({ uids }) => uids ?? []))].filter(id => id && id !== user.id);
	} catch (error) {
		log(error);
		return [];
	}
}

/** Applies a message of the "users" collection, by which a workspace tells about the user and, when old, the others. */
export function _setUser(message: object, workspace: ConnectedWorkspace): void {
	const { id, fields, cleared } = checkOrThrow(userMessage, message, 'users');
	if (id === store.getState().login.user.id) {
		if (fields) store.dispatch(setUser(toUserFields(fields)));
		else if (cleared) store.dispatch(setUser({ status: 'offline' }));
	}
	const tellsStatus = !fields || fields.status;
	if (tellsStatus && workspace.isBelow('4.1.0')) bufferPresence(id, toPresence(fields), workspace);
}

/** Applies a frame of "stream-user-presence", which tells of the people whom this connection follows. */
export function changePresence({ fields }: Frame): void {
	const { uid, args } = checkOrThrow(presenceChange, fields, 'stream-user-presence');
	const presence = readStatus(args[0]);
	store.dispatch(setActiveUsers({ [uid]: presence }));
	changeOwnPresence(uid, presence);
}

/** Notes a change that is shown together with the others of the next seconds. */
export function bufferPresence(userId: string, presence: Presence, workspace: ConnectedWorkspace): void {
	const known = collectedFor(workspace);
	if (!known.changed.size) {
		workspace.later(FLUSH_INTERVAL, () => {
			const presences = known.changed;
			known.changed = new Map();
			showPresences(workspace, presences);
		});
	}
	known.changed.set(userId, presence);
}

const readStatus = ([, status, statusText, statusSource, statusExpiresAt]: Checked<
	typeof presenceChange
>['args'][0]): Presence => toPresence({ status: STATUSES[status], statusText, statusSource, statusExpiresAt });

function changeOwnPresence(userId: string, presence: Presence): void {
	if (userId === store.getState().login.user.id) store.dispatch(setUser(presence));
}

/** A user without a status is offline. */
const toPresence = ({
	status = 'offline',
	statusText,
	statusSource,
	statusExpiresAt
}: SentPresence = {}): Presence => ({
	status,
	statusText,
	statusSource,
	statusExpiresAt: normalizeStatusExpiresAt(statusExpiresAt)
});

const toUserFields = ({
	statusExpiresAt,
	...fields
}: NonNullable<Checked<typeof userMessage>['fields']>): Partial<LoginUser> =>
	statusExpiresAt === undefined ? fields : { ...fields, statusExpiresAt: normalizeStatusExpiresAt(statusExpiresAt) };

function followUsers(workspace: ConnectedWorkspace, userIds: readonly string[]): void {
	const { followed } = collectedFor(workspace);
	const added = [...new Set(userIds)].filter(id => !followed.has(id));
	if (!added.length) return;
	for (const id of added) followed.add(id);
	void workspace.client.subscribeRaw('stream-user-presence', ['', { added }]);
}

function showPresences(workspace: ConnectedWorkspace, presences: ReadonlyMap<string, Presence>): void {
	const { activeUsers: before } = store.getState();
	whenIdle(() => {
		if (!workspace.isCurrent()) return;
		// A stream may have brought something newer meanwhile.
		const { activeUsers: now } = store.getState();
		const current = [...presences].filter(([userId]) => now[userId] === before[userId]);
		store.dispatch(setActiveUsers(Object.fromEntries(current)));
	});
}
