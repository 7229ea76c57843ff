/**
 * A workspace describes each of the user's rooms twice: the room as everybody shares it, and the subscription, which is
 * the user's own view of it. The database keeps both in one row, whose values are made here.
 */
import type { Subscription } from '@/database/models/workspace/Subscription';
import { slugifyLikeString } from '@/database/nameSearch';
import { compareServerVersion } from '@/lib/compareServerVersion';
import log from '@/lib/log';
import type { ServerRoom, ServerSubscription } from '@/server/rooms';
import { store } from '@/store/holder';
import { normalizeMessage } from './messagesPending';

type Fields = Readonly<Record<string, unknown>>;

export interface MergedSubscription {
	readonly _id: string;
	readonly rid: string;
	readonly announcement?: string | null;
	readonly lastMessage?: ReturnType<typeof normalizeMessage>;
	readonly [field: string]: unknown;
}

/** Without a value in the room they have none here either. */
const ROOM_FIELDS = [
	'description',
	'topic',
	'announcement',
	'reactWhenReadOnly',
	'joinCodeRequired',
	'jitsiTimeout',
	'usernames',
	'uids',
	'encrypted',
	'e2eKeyId',
	'usersWaitingForE2EKeys',
	'avatarETag',
	'teamId',
	'teamMain',
	'federated',
	'sysMes'
] as const;

/** Some workspaces leave them out of the room. Then what is known of them holds. */
const OPTIONAL_ROOM_FIELDS = ['broadcast', 'source', 'usersCount', 'federation'] as const;

/** Of customers' chats. Once they have a value they keep one. */
const LIVECHAT_FIELDS = ['departmentId', 'servedBy', 'livechatData', 'tags'] as const;

/**
 * The values for the row of one room. A field that is missing here keeps what the row has. A room without a time of
 * change is only a part of one, and says nothing about the fields it lacks.
 */
export function merge(subscription: ServerSubscription, room?: ServerRoom): MergedSubscription {
	const name = subscription.name || subscription.fname;
	return {
		...subscription,
		name,
		sanitizedFname: slugifyLikeString(subscription.fname || name),
		autoTranslate: subscription.autoTranslate ?? false,
		status: subscription.status ?? null,
		inviter: subscription.inviter ?? null,
		blocker: Boolean(subscription.blocker),
		blocked: Boolean(subscription.blocked),
		hideMentionStatus: Boolean(subscription.hideMentionStatus),
		E2ESuggestedKey: subscription.E2ESuggestedKey || null,
		// A workspace drops these lists when the last thread has been read.
		tunread: subscription.tunread ?? [],
		tunreadUser: subscription.tunreadUser ?? [],
		tunreadGroup: subscription.tunreadGroup ?? [],
		...(room?._updatedAt && wholeRoomFields(subscription, room)),
		...(room && !room._updatedAt && withValue(room, [...ROOM_FIELDS, 'ro', 'broadcast'])),
		...(room && withValue(room, LIVECHAT_FIELDS)),
		...(room?.v && { visitor: room.v })
	};
}

/**
 * Merges each changed subscription with its changed room. When only the room has changed, the stored row stands for the
 * subscription; without such a row the room is left out. One record that can't be read doesn't hold up the others.
 */
export function mergeSubscriptionsRooms(
	subscriptions: readonly ServerSubscription[],
	rooms: readonly ServerRoom[],
	stored: ReadonlyMap<string, Subscription>
): MergedSubscription[] {
	const roomsById = new Map(rooms.map(room => [room._id, room]));
	const all = new Map(findSubscriptionsRooms(subscriptions, rooms, stored).map(one => [one.rid, one]));
	return [...all.values()].flatMap(subscription => {
		try {
			return merge(subscription, roomsById.get(subscription.rid));
		} catch (error) {
			log(error);
			return [];
		}
	});
}

/** The changed subscriptions, and those of the database whose rooms alone have changed. */
function findSubscriptionsRooms(
	subscriptions: readonly ServerSubscription[],
	rooms: readonly ServerRoom[],
	stored: ReadonlyMap<string, Subscription>
): ServerSubscription[] {
	const changed = new Set(subscriptions.map(({ rid }) => rid));
	const unchanged = rooms.flatMap(({ _id }) => (changed.has(_id) ? [] : (stored.get(_id) ?? [])));
	return [...subscriptions, ...unchanged.map(row => row.asPlain())];
}

function wholeRoomFields(subscription: ServerSubscription, room: ServerRoom): Fields {
	const lastMessage = room.lastMessage ? normalizeMessage(room.lastMessage) : null;
	return {
		...Object.fromEntries(ROOM_FIELDS.map(name => [name, room[name] ?? null])),
		...Object.fromEntries(OPTIONAL_ROOM_FIELDS.filter(name => name in room).map(name => [name, room[name]])),
		...('abacAttributes' in room && { abacAttributes: room.abacAttributes ?? [] }),
		lastMessage,
		roomUpdatedAt: lastActivity(subscription, room),
		ro: room.ro ?? false,
		archived: room.archived ?? false,
		roles: subscription.roles ?? [],
		ignored: subscription.ignored ?? [],
		muted: room.muted?.filter(Boolean) ?? [],
		unmuted: room.unmuted?.filter(Boolean) ?? []
	};
}

/** By which the rooms list is sorted. */
function lastActivity(subscription: ServerSubscription, { _updatedAt, lm, lastMessage }: ServerRoom): unknown {
	if (compareServerVersion(store.getState().server.version, 'lowerThan', '3.7.0')) {
		return Math.max(toTime(_updatedAt), toTime(lastMessage?.ts));
	}
	const base = lm ?? subscription.ts ?? subscription._updatedAt;
	return subscription.lr ? Math.max(toTime(subscription.lr), toTime(base)) : base;
}

const toTime = (time: Date | string | number | undefined): number => (time ? new Date(time).getTime() : 0);

const withValue = (room: ServerRoom, names: readonly string[]): Fields =>
	Object.fromEntries(names.filter(name => hasValue(room[name])).map(name => [name, room[name]]));

const hasValue = (value: unknown): boolean => value !== undefined && value !== null && value !== '';
