/** Calls about rooms and the user's own view of them. They catch nothing: whoever calls knows what to say. */
import type {
	AccessAttribute,
	CustomFields,
	MemberWithoutKey,
	Person,
	RoomSource,
	Visitor
} from '@/database/models/values';
import { store } from '@/store/holder';
import type { NewRoom } from '@/store/types';
import { isServerAtLeast } from './isServerAtLeast';
import type { ServerMessage } from './messages';
import type { Reply, ServerTime } from './reply';
import { roomPath } from './roomTypes';
import type { ServerCalls } from './serverCalls';
import { Sdk } from './service';
import type { UserInfo } from './users';

/** A room, as all its members share it. */
export interface ServerRoom {
	/**
	 * This is what the calls below take as `roomId` or `rid`.
	 */
	readonly _id: string;
	readonly _updatedAt?: ServerTime;
	readonly t?: string;
	readonly name?: string;
	readonly fname?: string;
	readonly prid?: string;
	readonly topic?: string;
	readonly description?: string;
	readonly announcement?: string;
	readonly lastMessage?: ServerMessage | null;
	/** The time of the last message. */
	readonly lm?: ServerTime;
	readonly ro?: boolean;
	readonly reactWhenReadOnly?: boolean;
	readonly archived?: boolean;
	readonly joinCodeRequired?: boolean;
	readonly broadcast?: boolean;
	readonly encrypted?: boolean;
	readonly e2eKeyId?: string | null;
	readonly usersWaitingForE2EKeys?: readonly MemberWithoutKey[];
	readonly jitsiTimeout?: ServerTime;
	readonly usernames?: readonly string[];
	readonly uids?: readonly string[];
	readonly usersCount?: number;
	/**
	 * The entries themselves can be null, and so can the list.
	 */
	readonly muted?: readonly (string | null)[] | null;
	readonly unmuted?: readonly (string | null)[] | null;
	/**
	 * Either a list or a single boolean, so check which one it is before looking anything up in
	 * it.
	 */
	readonly sysMes?: readonly string[] | boolean;
	readonly avatarETag?: string | null;
	readonly teamId?: string;
	readonly teamMain?: boolean;
	readonly federated?: boolean;
	readonly federation?: CustomFields;
	readonly abacAttributes?: readonly AccessAttribute[] | null;
	/** A customer's chat: who asks, who answers and what is known of it. */
	readonly v?: Visitor | null;
	readonly servedBy?: Person | null;
	readonly departmentId?: string | null;
	readonly livechatData?: CustomFields | null;
	readonly tags?: readonly string[] | null;
	readonly source?: RoomSource;
	readonly onHold?: boolean;
	readonly waitingResponse?: boolean;
	readonly [field: string]: unknown;
}

/** A room as one member sees it: unread, favourite, muted. */
export interface ServerSubscription {
	/**
	 * The id of this record, not of the room. Calls about the room need `rid`.
	 */
	readonly _id: string;
	readonly rid: string;
	readonly _updatedAt?: ServerTime;
	readonly t?: string;
	readonly name?: string;
	readonly fname?: string;
	/** When the user joined. */
	readonly ts?: ServerTime;
	/** The time of the last thread reply that concerns the user. */
	readonly lr?: ServerTime;
	readonly [field: string]: unknown;
}

interface DirectoryQuery {
	readonly text: string;
	readonly type: 'channels' | 'users' | 'teams';
	/** "all" also looks in the workspaces that this one is connected with. */
	readonly workspace: 'all' | 'local';
	readonly count: number;
	readonly offset: number;
	/**
	 * 1 sorts a field upwards, -1 downwards.
	 */
	readonly sort: Readonly<Record<string, 1 | -1>>;
}

/** Only what is to change. */
interface RoomSettings {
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
	/**
	 * Null is a value that is sent, which isn't the same as leaving the avatar out.
	 */
	readonly roomAvatar?: string | null;
}

interface Spotlight {
	readonly users: readonly (UserInfo & { readonly outside?: boolean })[];
	readonly rooms: readonly ServerRoom[];
}

/**
 * `type` decides between a private group and a public channel. The reply type covers both
 * endpoints, with `group` and `channel` both optional, so a caller has to look for the room under
 * either name. What isn't common to every room, such as the team, travels in `extraData`, and an
 * empty `teamId` is left out of it.
 */
export function createChannel({ name, users, type, readOnly, broadcast, encrypted, teamId }: NewRoom) {
	const extraData = { broadcast, encrypted, ...(teamId && { teamId }) };
	return Sdk.post<Reply & { channel?: ServerRoom; group?: ServerRoom }>(type ? 'groups.create' : 'channels.create', {
		name,
		members: users,
		readOnly,
		extraData
	});
}

/**
 * For one person. `createGroupChat` posts to the same endpoint, but with `usernames` in the
 * plural.
 */
export const createDirectMessage = (username: string) =>
	Sdk.post<Reply & { room: ServerRoom }>('im.create', { username });

/** A direct message with everybody in the selection. */
export function createGroupChat() {
	// The selection comes from the store and not from the caller, so it must still be in place
	// when this runs. The selected names 'alice' and 'bob' are sent as 'alice,bob', and an empty
	// selection as an empty text.
	const usernames = store
		.getState()
		.selectedUsers.users.map(({ name }) => name)
		.join(',');
	return Sdk.post<Reply & { room: ServerRoom }>('im.create', { usernames });
}

export const getRoomInfo = (roomId: string, workspace: ServerCalls = Sdk) =>
	workspace.get<Reply & { room: ServerRoom }>('rooms.info', { roomId });

export const getChannelInfo = (roomId: string) => Sdk.get<Reply & { channel: ServerRoom }>('channels.info', { roomId });

export const getRoomCounters = async (roomId: string, type: string) =>
	Sdk.get<Reply & { members: number }>(roomPath(type, 'counters'), { roomId });

export const getRoomByTypeAndName = (type: string, name: string) =>
	Sdk.methodCallWrapper<ServerRoom>('getRoomByTypeAndName', type, name);

/**
 * From 7.0.0 on `text`, `type` and `workspace` are parameters of their own, before that they are
 * nested in one `query`. Paging and sorting stay at the top level in both forms. A search for
 * 'dev' thus sends `text: 'dev'` to a newer workspace and `query: { text: 'dev', … }` to an older
 * one.
 */
export function getDirectory({ text, type, workspace, count, offset, sort }: DirectoryQuery) {
	const query = { text, type, workspace };
	return Sdk.get<Reply & { result: readonly (ServerRoom & UserInfo)[]; total: number }>('directory', {
		...(isServerAtLeast('7.0.0') ? query : { query }),
		count,
		offset,
		sort
	});
}

/** Finds people and rooms; with a room's id its members come first. */
export const spotlight = (
	text: string,
	/** User names or names. */
	leftOut: readonly string[],
	kinds: { readonly users: boolean; readonly rooms: boolean; readonly mentions?: boolean },
	rid?: string
) => Sdk.methodCallWrapper<Spotlight>('spotlight', text, leftOut, kinds, ...(rid ? [rid] : []));

/**
 * A private room is joined through a method that gets no join code, so `joinCode` has no effect
 * there. Every other type goes to the REST endpoint, where a null code is sent as it is. The two
 * answers differ in shape, hence the unknown result.
 */
export const joinRoom = (roomId: string, joinCode: string | null, type: string): Promise<unknown> =>
	type === 'p' ? Sdk.methodCallWrapper('joinRoom', roomId) : Sdk.post<Reply>('channels.join', { roomId, joinCode });

export const leaveRoom = async (roomId: string, type: string) => Sdk.post<Reply>(roomPath(type, 'leave'), { roomId });

export const deleteRoom = async (roomId: string, type: string) => Sdk.post<Reply>(roomPath(type, 'delete'), { roomId });

/**
 * The endpoint calls it "close", but the user stays a member, unlike after `leaveRoom`.
 */
export const hideRoom = async (roomId: string, type: string) => Sdk.post<Reply>(roomPath(type, 'close'), { roomId });

/**
 * `favorite` is the state that is wanted, not the present one.
 */
export const toggleFavorite = (roomId: string, favorite: boolean) =>
	Sdk.post<Reply>('rooms.favorite', { roomId, favorite });

/**
 * The two endpoints name the room differently: `roomId` for unread, `rid` for read.
 * `includesThreads` only counts when marking as read, and `readThreads` is left out rather than
 * sent as false.
 */
export const toggleReadStatus = (
	marksUnread: boolean,
	roomId: string,
	includesThreads: boolean,
	workspace: ServerCalls = Sdk
) =>
	marksUnread
		? workspace.post<Reply>('subscriptions.unread', { roomId })
		: workspace.post<Reply>('subscriptions.read', { rid: roomId, ...(includesThreads && { readThreads: true }) });

/**
 * `archive` is what the room is to become: true archives it, false brings it back.
 */
export const toggleArchiveRoom = async (roomId: string, type: string, archive: boolean) =>
	Sdk.post<Reply>(roomPath(type, archive ? 'archive' : 'unarchive'), { roomId });

/**
 * One call can change several settings. A caller should pass just those that were edited, since
 * whatever is in `settings` is handed on as it is.
 */
export const saveRoomSettings = (rid: string, settings: RoomSettings) =>
	Sdk.methodCallWrapper<{ readonly result: boolean; readonly rid: string }>('saveRoomSettings', rid, settings);

export const saveNotificationSettings = (roomId: string, notifications: Readonly<Record<string, string>>) =>
	Sdk.post<Reply>('rooms.saveNotification', { roomId, notifications });
