/**
 * Who is online. The people on the screen and those of direct messages are asked for in groups, and later changes
 * arrive over a stream that depends on the workspace's version.
 */
import { Q } from '@nozbe/watermelondb';
import * as v from 'valibot';
import { activeDatabase } from '@/database/manager';
import { storeRecords } from '@/database/storeRecords';
import { SUBSCRIPTIONS_TABLE, USERS_TABLE } from '@/database/tables';
import log from '@/lib/log';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { normalizeStatusExpiresAt } from '@/lib/text';
import { whenIdle } from '@/platform/whenIdle';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { isServerBelow } from '@/server/isServerAtLeast';
import type { CorvaneChatClient } from '@/server/sdk/client';
import { Sdk } from '@/server/service';
import { setActiveUsers } from '@/store/actions/activeUsers';
import { setUser } from '@/store/actions/login';
import { SubscriptionType } from '@/store/enums';
import { store } from '@/store/holder';
import { accountFields, type LoginUser, type Presence } from '@/store/types';

type Timer = ReturnType<typeof setTimeout>;

/** When a status ends, as the server sends it. */
export const sentExpiry = v.union([v.string(), v.looseObject({ $date: v.union([v.number(), v.string()]) })]);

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

/** How long requests for single users are collected: a list on the screen asks for all its people at once. */
const REQUEST_WINDOW = 2000;
/** How long changes are collected: old workspaces send them for everybody who is online. */
const FLUSH_INTERVAL = 10_000;
const ACTIVE_USERS_DELAY = 5000;

let requested: string[] = [];
let requestTimer: Timer | undefined;
let buffered = new Map<string, Presence>();
let setUserTimer: Timer | undefined;
let activeUsersSubTimeout: Timer | undefined;

/** The people whose changes a client already hears of. */
const followed = new WeakMap<CorvaneChatClient, Set<string>>();

/** Soon brings the user's presence into the store. */
export function getUserPresence(userId: string): void {
	requestTimer ??= setTimeout(() => {
		const userIds = requested;
		requested = [];
		requestTimer = undefined;
		void getUsersPresence(userIds);
	}, REQUEST_WINDOW);
	if (userId) requested.push(userId);
}

/** Fails silently: whoever still misses somebody's presence asks again. */
export async function getUsersPresence(userIds: readonly string[]): Promise<void> {
	const takesIds = !isServerBelow('3.0.0');
	if (store.getState().settings.Presence_broadcast_disabled || isServerBelow('1.1.0')) return;
	if (takesIds && !userIds.length) return;
	try {
		const workspace = connectedWorkspace();
		const params = takesIds ? { ids: userIds.join(',') } : {};
		const reply = await workspace.get('users.presence', params);
		const { success, users = [] } = checkOrThrow(presenceReply, reply, 'users.presence');
		if (!workspace.isCurrent()) return;
		if (!isServerBelow('4.1.0')) followUsers(workspace.client, userIds);
		if (!success) return;

		const sent = new Map(users.map(user => [user._id, user]));
		const presences = new Map(userIds.map(id => [id, toPresence(sent.get(id))]));
		const own = presences.get(store.getState().login.user.id ?? '');
		if (own) store.dispatch(setUser(own));
		showPresences(presences);
		await storeRecords(workspace.database.get(USERS_TABLE), { records: users, idOf: ({ _id }) => _id });
	} catch {}
}

export function subscribeUsersPresence(): void {
	if (isServerBelow('1.1.0')) {
		const client = Sdk.current;
		clearTimeout(activeUsersSubTimeout);
		activeUsersSubTimeout = setTimeout(() => void client?.subscribeRaw('activeUsers', []), ACTIVE_USERS_DELAY);
	} else if (isServerBelow('4.1.0')) {
		follow('user-status');
	}
	follow('updateAvatar');
	follow('Users:NameChanged');
}

export async function refreshDmUsersPresence(): Promise<void> {
	const userIds = await getDirectMessageUserIds();
	if (userIds.length) await getUsersPresence(userIds);
}

/** The other people of the user's open direct messages. */
async function getDirectMessageUserIds(): Promise<string[]> {
	try {
		const rooms = await activeDatabase()
			.get(SUBSCRIPTIONS_TABLE)
			.query(Q.where('t', SubscriptionType.DIRECT), Q.where('open', true), Q.where('archived', false))
			.fetch();
		const ownId = store.getState().login.user.id;
		return [...new Set(rooms.flatMap(({ uids }) => uids ?? []))].filter(id => id && id !== ownId);
	} catch (error) {
		log(error);
		return [];
	}
}

/** Applies a message of the "users" collection, by which a workspace tells about the user and, when old, the others. */
export function _setUser(message: object): void {
	const { id, fields, cleared } = checkOrThrow(userMessage, message, 'users');
	if (id === store.getState().login.user.id) {
		if (fields) store.dispatch(setUser(toUserFields(fields)));
		else if (cleared) store.dispatch(setUser({ status: 'offline' }));
	}
	if (!fields || fields.status) buffered.set(id, toPresence(fields));
	if (isServerBelow('4.1.0')) startFlushTimer();
}

/** Notes a change that is shown together with the others of the next seconds. */
export function bufferPresence(userId: string, presence: Presence): void {
	buffered.set(userId, presence);
	startFlushTimer();
}

/** Forgets all that is still to be asked for or shown: it belongs to the workspace that the user leaves. */
export function clearPresence(): void {
	for (const timer of [requestTimer, setUserTimer, activeUsersSubTimeout]) clearTimeout(timer);
	requestTimer = undefined;
	setUserTimer = undefined;
	activeUsersSubTimeout = undefined;
	requested = [];
	buffered = new Map();
}

/** A user without a status is offline. */
export const toPresence = ({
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

function follow(event: string): void {
	Sdk.subscribeOnce('stream-notify-logged', event).catch(log);
}

function followUsers(client: CorvaneChatClient, userIds: readonly string[]): void {
	const known = followed.get(client) ?? new Set();
	const added = [...new Set(userIds)].filter(id => !known.has(id));
	if (!added.length) return;
	followed.set(client, new Set([...known, ...added]));
	void client.subscribeRaw('stream-user-presence', ['', { added }]);
}

function startFlushTimer(): void {
	setUserTimer ??= setTimeout(() => {
		const presences = buffered;
		buffered = new Map();
		setUserTimer = undefined;
		showPresences(presences);
	}, FLUSH_INTERVAL);
}

function showPresences(presences: ReadonlyMap<string, Presence>): void {
	const client = Sdk.current;
	const { activeUsers: before } = store.getState();
	whenIdle(() => {
		if (Sdk.current !== client) return;
		// A stream may have brought something newer meanwhile.
		const { activeUsers: now } = store.getState();
		const current = [...presences].filter(([userId]) => now[userId] === before[userId]);
		store.dispatch(setActiveUsers(Object.fromEntries(current)));
	});
}
