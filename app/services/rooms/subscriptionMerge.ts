/**
 * A workspace describes each of the user's rooms twice: the room as everybody shares it, and the subscription, which is
 * the user's own view of it. The database keeps both in one row, whose values are made here.
 */
import type { LooseObjectSchema } from 'valibot';
import type { ColumnValues } from '@/database/models/columns';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { slugifyLikeString } from '@/database/nameSearch';
import type { Checked } from '@/lib/schema';
import { toTime } from '@/lib/time';
import type { ServerSubscription, serverRoom, serverSubscription } from '@/server/calls/rooms';
import type { ServerCalls } from '@/server/serverCalls';
import type { NormalizedMessage } from '../messages/normalizeMessage';

type Columns = ColumnValues<Subscription>;

/** What a row takes for each column: a time in any form, and null to empty it. A missing one keeps what the row has. */
type RowValues = {
	[Name in keyof Columns]?: Columns[Name] | (Date extends Columns[Name] ? string | number : never) | null;
};

export type MergedSubscription = Readonly<RowValues> & {
	readonly _id: string;
	readonly rid: string;
	readonly lastMessage?: NormalizedMessage | null;
};

type RoomFields = Omit<(typeof serverRoom)['entries'], 'lastMessage'>;

/** Its last message is already as the database holds it. */
export interface ReceivedRoom extends Checked<LooseObjectSchema<RoomFields, undefined>> {
	readonly lastMessage?: NormalizedMessage | null;
}

/** Some workspaces leave them out of the room. Then what is known of them holds. */
const OPTIONAL_FIELDS = ['broadcast', 'source', 'usersCount', 'federation'] as const;

/** Of customers' chats. Once they have a value they keep one. */
const LIVECHAT_FIELDS = ['departmentId', 'servedBy', 'livechatData', 'tags'] as const;

/** What is kept of a room that has come before its subscription. */
const EARLY_FIELDS = ['broadcast', 'e2eKeyId', 'ro', 'avatarETag'] as const;

/** No workspace knows of these. */
type OwnColumn = 'lastOpen' | 'lastThreadSync' | 'draftMessage' | 'bannerClosed';

/** Beside those that come under their own name with the subscription, a whole room has to fill all columns. */
type RoomColumn = Exclude<
	keyof Columns,
	| OwnColumn
	| keyof (typeof serverSubscription)['entries']
	| (typeof OPTIONAL_FIELDS | typeof LIVECHAT_FIELDS)[number]
	| 'sanitizedFname'
	| 'abacAttributes'
	| 'visitor'
>;

/**
 * The values for the row of one room. A room without a time of
 * change is only a part of one, and says nothing about the fields it lacks.
 */
export function merge(
	subscription: ServerSubscription,
	room: ReceivedRoom | undefined,
	workspace: ServerCalls
): MergedSubscription {
	const name = subscription.name || subscription.fname;
	const merged: MergedSubscription = Object.assign({}, subscription, {
		name,
		sanitizedFname: slugifyLikeString(subscription.fname || name),
		autoTranslate: subscription.autoTranslate ?? false,
		status: subscription.status ?? null,
		inviter: subscription.inviter ?? null,
		blocker: Boolean(subscription.blocker),
		blocked: Boolean(subscription.blocked),
		hideMentionStatus: Boolean(subscription.hideMentionStatus),
		// A workspace drops a preference that is the default again.
		muteGroupMentions: subscription.muteGroupMentions ?? null,
		desktopNotifications: subscription.desktopNotifications ?? null,
		audioNotificationValue: subscription.audioNotificationValue ?? null,
		mobilePushNotifications: subscription.mobilePushNotifications ?? null,
		emailNotifications: subscription.emailNotifications ?? null,
		// When the room gets another key, each member is without one until somebody hands it out.
		E2EKey: subscription.E2EKey || null,
		E2ESuggestedKey: subscription.E2ESuggestedKey || null,
		// A workspace drops these lists when the last thread has been read.
		tunread: subscription.tunread ?? [],
		tunreadUser: subscription.tunreadUser ?? [],
		tunreadGroup: subscription.tunreadGroup ?? []
	});
	if (!room) return merged;
	if (room._updatedAt) Object.assign(merged, wholeRoomFields(subscription, room, workspace));
	else {
		copyValues(merged, room, EARLY_FIELDS);
		// A part that doesn't say so is kept as false, and words would go out openly.
		if (room.encrypted) Object.assign(merged, { encrypted: true });
	}
	copyValues(merged, room, LIVECHAT_FIELDS);
	if (room.v) Object.assign(merged, { visitor: room.v });
	return merged;
}

/**
 * Merges each changed subscription with its changed room. When only the room has changed, the stored row stands for the
 * subscription; without such a row the room is left out.
 */
export function mergeSubscriptionsRooms(
	subscriptions: readonly ServerSubscription[],
	rooms: readonly ReceivedRoom[],
	stored: ReadonlyMap<string, Subscription>,
	workspace: ServerCalls
): MergedSubscription[] {
	const roomsById = new Map(rooms.map(room => [room._id, room]));
	const all = new Map(findSubscriptionsRooms(subscriptions, rooms, stored).map(one => [one.rid, one]));
	return [...all.values()].map(subscription => merge(subscription, roomsById.get(subscription.rid), workspace));
}

/** The changed subscriptions, and those of the database whose rooms alone have changed. */
function findSubscriptionsRooms(
	subscriptions: readonly ServerSubscription[],
	rooms: readonly ReceivedRoom[],
	stored: ReadonlyMap<string, Subscription>
): ServerSubscription[] {
	const changed = new Set(subscriptions.map(({ rid }) => rid));
	const unchanged = rooms.flatMap(({ _id }) => (changed.has(_id) ? [] : (stored.get(_id) ?? [])));
	return [...subscriptions, ...unchanged.map(row => row.asPlain())];
}

/** One literal instead of lists of names: the first sync makes thousands of these. */
function wholeRoomFields(subscription: ServerSubscription, room: ReceivedRoom, workspace: ServerCalls): RowValues {
	const fields: RowValues & Required<Pick<RowValues, RoomColumn>> = {
		lastMessage: room.lastMessage ?? null,
		roomUpdatedAt: lastActivity(subscription, room, workspace),
		description: room.description ?? null,
		topic: room.topic ?? null,
		announcement: room.announcement ?? null,
		reactWhenReadOnly: room.reactWhenReadOnly ?? null,
		joinCodeRequired: room.joinCodeRequired ?? null,
		jitsiTimeout: room.jitsiTimeout ?? null,
		usernames: room.usernames ?? null,
		uids: room.uids ?? null,
		archived: room.archived ?? false,
		ro: room.ro ?? false,
		// Nothing in this column means that nobody knows.
		encrypted: room.encrypted ?? false,
		e2eKeyId: room.e2eKeyId ?? null,
		usersWaitingForE2EKeys: room.usersWaitingForE2EKeys ?? null,
		avatarETag: room.avatarETag ?? null,
		teamId: room.teamId ?? null,
		teamMain: room.teamMain ?? null,
		federated: room.federated ?? null,
		sysMes: room.sysMes ?? null,
		roles: subscription.roles ?? [],
		ignored: subscription.ignored ?? [],
		muted: namesIn(room.muted),
		unmuted: namesIn(room.unmuted)
	};
	copyValues(fields, room, OPTIONAL_FIELDS);
	if (room.abacAttributes !== undefined) Object.assign(fields, { abacAttributes: room.abacAttributes ?? [] });
	return fields;
}

const namesIn = (names: readonly (string | null)[] | null | undefined): readonly string[] =>
	names?.flatMap(name => name || []) ?? [];

/** By which the rooms list is sorted. */
function lastActivity(
	subscription: ServerSubscription,
	{ _updatedAt, lm, lastMessage }: ReceivedRoom,
	workspace: ServerCalls
) {
	if (workspace.isBelow('3.7.0')) {
		return Math.max(toTime(_updatedAt), toTime(lastMessage?.ts));
	}
	const base = lm ?? subscription.ts ?? subscription._updatedAt ?? null;
	return subscription.lr ? Math.max(toTime(subscription.lr), toTime(base)) : base;
}

function copyValues(target: RowValues, room: ReceivedRoom, names: readonly (keyof RoomFields & keyof Columns)[]): void {
	for (const name of names) {
		const value = room[name];
		if (value !== undefined && value !== null && value !== '') (target as Record<string, unknown>)[name] = value;
	}
}
