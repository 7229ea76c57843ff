/** Finds rooms and people by name: first among what is stored here, then with the workspace's help. */
import { Q } from '@nozbe/watermelondb';
import type { Person } from '@/database/models/values';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { getSubscriptionSearchClause } from '@/database/nameSearch';
import { MESSAGES_TABLE, SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { membersOf } from '@/encryption/roomMembers';
import { isUnreadable } from '@/encryption/roomWarnings';
import { isBlocked, isReadOnly } from '@/helpers/roomRights';
import { isGroupChat, isInviteSubscription } from '@/helpers/rooms';
import { E2E_MESSAGE_TYPE } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { spotlight } from '@/server/calls/rooms';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';

/** People are looked for among the authors of so many of a room's newest messages. */
const RECENT_MESSAGES = 50;
/** So few of them stand before what the workspace finds. */
const RECENT_AUTHORS = 2;
/** As many as a workspace finds. */
const MOST_MEMBERS = 10;

/** A room, or a person: they have a user name, and a room's id only where the user has a direct message with them. */
export interface Found {
	readonly _id?: string;
	readonly rid?: string;
	readonly username?: string;
	readonly name?: string;
	readonly fname?: string;
	readonly t?: string;
	readonly status?: string | null;
	readonly teamMain?: boolean | null;
	/** Of a discussion: the room that it belongs to. */
	readonly prid?: string | null;
	readonly encrypted?: boolean | null;
	/** Of a person who isn't a member of the room that was given. */
	readonly outside?: boolean;
	/** Found by the workspace alone. */
	readonly search?: boolean;
}

export interface Search {
	readonly text?: string;
	readonly filterUsers?: boolean;
	readonly filterRooms?: boolean;
	/** With it people are looked for in this room. */
	readonly rid?: string;
	/** Leaves out the rooms in which the user can't write, or not yet for want of a key. */
	readonly filterMessagingAllowed?: boolean;
}

export async function searchLocal(search: Search, workspace: ConnectedWorkspace): Promise<readonly Found[]> {
	const { text = '', filterUsers = true, rid = '' } = search;
	return rid && filterUsers ? findRecentAuthors(text.trim(), rid, workspace) : findSubscriptions(search, workspace);
}

/** Ends the wait of the search before: whoever types on doesn't want its answer any more. */
let stopWaiting = () => {};

/**
 * Puts what the workspace finds behind what is known already. Without an answer that alone is the result: when the call
 * fails, and when the next search begins.
 */
export async function searchRemote(
	{
		text = '',
		filterUsers = true,
		filterRooms = true,
		rid = '',
		localData = []
	}: Search & { localData?: readonly Found[] },
	workspace: ConnectedWorkspace
): Promise<readonly Found[]> {
	stopWaiting();
	const sought = text.trim();
	if (!sought) return localData;
	const isInRoom = !!rid && filterUsers;
	// A channel may have the name of a person, who has to be found all the same.
	const people = isInRoom ? localData : localData.filter(({ t }) => t === SubscriptionType.DIRECT);
	const known = new Set(people.map(({ username, name }) => (isInRoom ? username : name) ?? ''));
	const overtaken = new Promise<undefined>(resolve => {
		stopWaiting = () => resolve(undefined);
	});
	const kinds = { users: filterUsers, rooms: filterRooms, mentions: true };
	const asking = spotlight(sought, [...known].filter(Boolean), kinds, rid || undefined, workspace).catch(log);
	const { users = [], rooms = [] } = (await Promise.race([asking, overtaken])) ?? {};

	const found = filterUsers ? users : [];
	// Of a person who has a new user name the messages here still tell the old one.
	const isRenamed = ({ _id, username }: Found) => found.some(one => one._id === _id && one.username !== username);
	const newPeople = found.filter(({ username }) => username && !known.has(username) && known.add(username));
	const roomIds = new Set(localData.map(one => one.rid));
	const newRooms = filterRooms ? rooms.filter(({ _id }) => !roomIds.has(_id)) : [];
	return [
		...(isInRoom ? localData.filter(one => !isRenamed(one)) : localData),
		...newPeople.map(one => ({
			...one,
			rid: one.username,
			name: one.username,
			fname: one.name,
			t: SubscriptionType.DIRECT,
			search: true
		})),
		...newRooms.map(room => ({ ...room, rid: room._id, search: true }))
	];
}

/** The same for the people of an encrypted room, where the workspace isn't to learn what is being written. */
export async function searchMembers(
	{ text = '', rid = '', localData = [] }: Search & { localData?: readonly Found[] },
	workspace: ConnectedWorkspace
): Promise<readonly Found[]> {
	const known = new Set([workspace.user.id, ...localData.map(({ _id }) => _id)]);
	const members = await membersOf(rid, workspace);
	return [...localData, ...members.filter(one => !known.has(one._id) && isNamed(one, text))].slice(0, MOST_MEMBERS);
}

async function findSubscriptions(
	{ text = '', filterUsers = true, filterRooms = true, filterMessagingAllowed = false }: Search,
	workspace: ConnectedWorkspace
): Promise<readonly Found[]> {
	const rows = await workspace.database
		.get(SUBSCRIPTIONS_TABLE)
		.query(getSubscriptionSearchClause(text.trim()), Q.sortBy('room_updated_at', Q.desc))
		.fetch();
	const isPerson = (row: Subscription) => row.t === SubscriptionType.DIRECT && !isGroupChat(row);
	const found = filterUsers === filterRooms ? rows : rows.filter(row => isPerson(row) === filterUsers);
	return filterMessagingAllowed ? found.filter(room => mayWriteIn(room, workspace)) : found;
}

const mayWriteIn = (room: Subscription, workspace: ConnectedWorkspace): boolean =>
	!isBlocked(room) &&
	!isInviteSubscription(room) &&
	!isReadOnly(room, workspace.user, workspace.permissions['post-readonly']) &&
	!isUnreadable(room, workspace);

async function findRecentAuthors(
	text: string,
	rid: string,
	{ database, user, settings }: ConnectedWorkspace
): Promise<readonly Found[]> {
	const limit = text ? RECENT_AUTHORS : (settings.Number_of_users_autocomplete_suggestions ?? undefined);
	const messages = await database
		.get(MESSAGES_TABLE)
		.query(
			Q.where('rid', rid),
			Q.or(Q.where('t', null), Q.where('t', E2E_MESSAGE_TYPE)),
			Q.where('u', Q.notLike(`%${user.id}%`)),
			Q.sortBy('ts', Q.desc),
			Q.take(RECENT_MESSAGES)
		)
		.fetch();
	const authors = new Map<string, Person>();
	for (const { u } of messages) if (u && !authors.has(u._id)) authors.set(u._id, u);
	return [...authors.values()].filter(author => isNamed(author, text)).slice(0, limit);
}

function isNamed({ username = '', name }: Pick<Person, 'username' | 'name'>, text: string): boolean {
	const sought = text.trim().toLowerCase();
	return username.toLowerCase().includes(sought) || !!name?.toLowerCase().includes(sought);
}
