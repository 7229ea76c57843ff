/** Calls about rooms and the user's own view of them. */
import * as v from 'valibot';
import {
	accessAttribute,
	customFields,
	memberWithoutKey,
	oldRoomKey,
	person,
	roomSource,
	visitor
} from '@/database/models/values';
import { type Checked, checkOrThrow, texts, time, title } from '@/lib/schema';
import type { ServerCalls } from '@/server/serverCalls';
import { store } from '@/store/holder';
import type { NewRoom } from '@/store/types';
import { identified, serverMessage } from './messages';
import { replyWith, wasDone } from './reply';
import { roomPath } from './roomTypes';
import { userInfo } from './users';

const text = v.nullish(v.string());
const flag = v.nullish(v.boolean());
const count = v.nullish(v.number());
const moment = v.nullish(time);

/** A room, as all its members share it. */
export const serverRoom = v.looseObject({
	_id: v.string(),
	_updatedAt: moment,
	t: v.optional(v.string()),
	name: v.optional(title),
	fname: v.optional(title),
	prid: text,
	/** When it was made, and by whom. */
	ts: moment,
	u: v.nullish(person),
	topic: text,
	description: text,
	announcement: text,
	lastMessage: v.nullish(serverMessage),
	/** The time of the last message. */
	lm: moment,
	ro: flag,
	reactWhenReadOnly: flag,
	archived: flag,
	joinCodeRequired: flag,
	broadcast: flag,
	encrypted: flag,
	e2eKeyId: text,
	usersWaitingForE2EKeys: v.nullish(v.array(memberWithoutKey)),
	jitsiTimeout: moment,
	usernames: v.nullish(texts),
	uids: v.nullish(texts),
	usersCount: count,
	muted: v.nullish(v.array(v.nullable(v.string()))),
	unmuted: v.nullish(v.array(v.nullable(v.string()))),
	sysMes: v.nullish(v.union([texts, v.boolean()])),
	avatarETag: text,
	teamId: text,
	teamMain: flag,
	federated: flag,
	federation: v.nullish(customFields),
	abacAttributes: v.nullish(v.array(accessAttribute)),
	/** A customer's chat: who asks, who answers and what is known of it. */
	v: v.nullish(visitor),
	servedBy: v.nullish(person),
	departmentId: text,
	livechatData: v.nullish(customFields),
	tags: v.nullish(texts),
	source: v.nullish(roomSource),
	/** The page through which the customer writes. */
	facebook: v.nullish(v.looseObject({ page: v.nullish(v.looseObject({ name: text })) })),
	/** Set when the customer writes by SMS. */
	sms: v.optional(v.unknown()),
	onHold: flag,
	waitingResponse: flag
});

export interface ServerRoom extends Checked<typeof serverRoom> {}

/** A room as one member sees it: unread, favourite, muted. */
export const serverSubscription = v.looseObject({
	_id: v.string(),
	rid: v.string(),
	_updatedAt: moment,
	t: v.optional(v.string()),
	name: v.optional(title),
	fname: v.optional(title),
	prid: text,
	/** When the user joined. */
	ts: moment,
	/** When the user has last seen it. */
	ls: moment,
	/** The time of the last thread reply that concerns the user. */
	lr: moment,
	f: flag,
	open: flag,
	alert: flag,
	unread: count,
	userMentions: count,
	groupMentions: count,
	tunread: v.nullish(texts),
	tunreadUser: v.nullish(texts),
	tunreadGroup: v.nullish(texts),
	roles: v.nullish(texts),
	ignored: v.nullish(texts),
	blocked: flag,
	blocker: flag,
	autoTranslate: flag,
	autoTranslateLanguage: text,
	hideUnreadStatus: flag,
	hideMentionStatus: flag,
	disableNotifications: flag,
	muteGroupMentions: flag,
	desktopNotifications: text,
	audioNotificationValue: text,
	mobilePushNotifications: text,
	emailNotifications: text,
	/** A customer's chat that waits for the customer. */
	onHold: flag,
	E2EKey: text,
	E2ESuggestedKey: text,
	oldRoomKeys: v.nullish(v.array(oldRoomKey)),
	status: text,
	inviter: v.nullish(person)
});

export interface ServerSubscription extends Checked<typeof serverSubscription> {}

/** What has changed since a time: the answers of "subscriptions.get" and "rooms.get". */
export const subscriptionChanges = v.looseObject({ update: v.array(serverSubscription), remove: v.array(identified) });
export const roomChanges = v.looseObject({ update: v.array(serverRoom) });

interface DirectoryQuery {
	readonly text: string;
	readonly type: 'channels' | 'users' | 'teams';
	/** "all" also looks in the workspaces that this one is connected with. */
	readonly workspace: 'all' | 'local';
	readonly count: number;
	readonly offset: number;
	readonly sort: Readonly<Record<string, 1 | -1>>;
}

const settingsSaved = v.looseObject({ result: v.literal(true) });

/** Only what is to change. */
export interface RoomSettings {
	readonly roomName?: string;
	readonly roomDescription?: string;
	readonly roomTopic?: string;
	readonly roomAnnouncement?: string;
	readonly roomType?: 'c' | 'p';
	readonly readOnly?: boolean;
	readonly reactWhenReadOnly?: boolean;
	readonly systemMessages?: readonly string[];
	readonly joinCode?: string;
	readonly encrypted?: boolean;
	readonly roomAvatar?: string | null;
}

const spotlightResult = v.looseObject({
	users: v.optional(v.array(v.looseObject({ ...userInfo.entries, outside: v.optional(v.boolean()) }))),
	rooms: v.optional(v.array(serverRoom))
});

const roomReply = replyWith({ room: v.optional(serverRoom) });

/** Somebody, a channel or a team. */
const directoryEntry = v.looseObject({
	...serverRoom.entries,
	...userInfo.entries,
	/** How many rooms a team has. */
	roomsCount: count,
	/** Of somebody who belongs to another workspace: which one. */
	federation: v.nullish(v.looseObject({ peer: v.optional(v.string()) }))
});

export interface DirectoryEntry extends Checked<typeof directoryEntry> {}

const directoryReply = replyWith({ result: v.optional(v.array(directoryEntry)), total: v.optional(v.number()) });

export function createChannel(
	{ name, users, type, readOnly, broadcast, encrypted, teamId }: NewRoom,
	workspace: ServerCalls
) {
	const extraData = { broadcast, encrypted, ...(teamId && { teamId }) };
	return workspace.post(
		type ? 'groups.create' : 'channels.create',
		{ name, members: users, readOnly, extraData },
		replyWith({ channel: v.optional(serverRoom), group: v.optional(serverRoom) })
	);
}

export const createDirectMessage = (username: string, workspace: ServerCalls) =>
	workspace.post('im.create', { username }, roomReply);

/** A direct message with everybody in the selection. */
export function createGroupChat(workspace: ServerCalls) {
	const usernames = store
		.getState()
		.selectedUsers.users.map(({ name }) => name)
		.join(',');
	return workspace.post('im.create', { usernames }, roomReply);
}

export const getRoomInfo = (roomId: string, workspace: ServerCalls) =>
	workspace.get('rooms.info', { roomId }, roomReply);

export const getChannelInfo = (roomId: string, workspace: ServerCalls) =>
	workspace.get('channels.info', { roomId }, replyWith({ channel: v.optional(serverRoom) }));

export const getRoomCounters = async (roomId: string, type: string, workspace: ServerCalls) =>
	workspace.get(
		roomPath(type, 'counters'),
		{ roomId },
		replyWith({ members: v.optional(v.number()), joined: v.optional(v.boolean()) })
	);

export const getRoomByTypeAndName = async (type: string, name: string, workspace: ServerCalls) =>
	checkOrThrow(
		serverRoom,
		await workspace.methodCallWrapper('getRoomByTypeAndName', type, name),
		'getRoomByTypeAndName'
	);

/** Puts a private room back into the user's list. */
export const openGroup = (roomId: string, workspace: ServerCalls) => workspace.post('groups.open', { roomId });

export function getDirectory({ text, type, workspace, count, offset, sort }: DirectoryQuery, connection: ServerCalls) {
	const query = { text, type, workspace };
	const filter = connection.isAtLeast('7.0.0') ? query : { query };
	return connection.get('directory', { ...filter, count, offset, sort }, directoryReply);
}

/** Finds people and rooms; with a room's id its members come first. */
export const spotlight = async (
	text: string,
	/** User names or names. */
	leftOut: readonly string[],
	kinds: { readonly users: boolean; readonly rooms: boolean; readonly mentions?: boolean },
	rid: string | undefined,
	workspace: ServerCalls
) => {
	const result = await workspace.methodCallWrapper('spotlight', text, leftOut, kinds, ...(rid ? [rid] : []));
	return checkOrThrow(spotlightResult, result, 'spotlight');
};

export const joinRoom = (
	roomId: string,
	joinCode: string | null,
	type: string,
	workspace: ServerCalls
): Promise<unknown> =>
	type === 'p'
		? workspace.methodCallWrapper('joinRoom', roomId, ...(joinCode ? [joinCode] : []))
		: workspace.post('channels.join', { roomId, joinCode });

export const leaveRoom = async (roomId: string, type: string, workspace: ServerCalls) =>
	workspace.post(roomPath(type, 'leave'), { roomId });

export const deleteRoom = async (roomId: string, type: string, workspace: ServerCalls) =>
	workspace.post(roomPath(type, 'delete'), { roomId });

export const hideRoom = async (roomId: string, type: string, workspace: Pick<ServerCalls, 'post'>) =>
	workspace.post(roomPath(type, 'close'), { roomId });

export const toggleFavorite = (roomId: string, favorite: boolean, workspace: ServerCalls) =>
	workspace.post('rooms.favorite', { roomId, favorite });

export const toggleReadStatus = (
	marksUnread: boolean,
	roomId: string,
	includesThreads: boolean,
	workspace: Pick<ServerCalls, 'post'>
) =>
	marksUnread
		? workspace.post('subscriptions.unread', { roomId })
		: workspace.post('subscriptions.read', { rid: roomId, ...(includesThreads && { readThreads: true }) });

export const toggleArchiveRoom = async (roomId: string, type: string, archive: boolean, workspace: ServerCalls) =>
	workspace.post(roomPath(type, archive ? 'archive' : 'unarchive'), { roomId });

/** False when the user has called it off at a prompt on the way. */
export async function saveRoomSettings(rid: string, settings: RoomSettings, workspace: ServerCalls): Promise<boolean> {
	const answer = await workspace.methodCallWrapper('saveRoomSettings', rid, settings);
	if (!wasDone(answer)) return false;
	return checkOrThrow(settingsSaved, answer, 'saveRoomSettings').result;
}

export const saveNotificationSettings = (
	roomId: string,
	notifications: Readonly<Record<string, string>>,
	workspace: ServerCalls
) => workspace.post('rooms.saveNotification', { roomId, notifications });
