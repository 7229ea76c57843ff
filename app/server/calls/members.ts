/** Calls about who belongs to a room, and as what. */
import * as v from 'valibot';
import { person } from '@/database/models/values';
import { type Checked, checkOrThrow, texts } from '@/lib/schema';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { ServerCalls } from '@/server/serverCalls';
import { store } from '@/store/holder';
import { replyWith } from './reply';
import { roomPath } from './roomTypes';
import { type UserInfo, userInfo } from './users';

/** Somebody in a room, with the roles that they hold only there. */
const roomRole = v.looseObject({ u: person, roles: texts });

export interface RoomRole extends Checked<typeof roomRole> {}

export interface MembersQuery {
	readonly rid: string;
	readonly roomType: string;
	readonly type: 'all' | 'online';
	/** For older workspaces, which know no `type`. */
	readonly allUsers: boolean;
	readonly filter?: string;
	readonly skip?: number;
	readonly limit?: number;
}

interface Member {
	readonly roomId: string;
	/** The room's type. */
	readonly t: string;
	readonly userId: string;
}

const membersReply = replyWith({ members: v.optional(v.array(userInfo)), total: v.optional(v.number()) });
const membersResult = v.looseObject({ records: v.array(userInfo), total: v.optional(v.number()) });

/** A page of the members, with how many there are: so a list can tell that somebody has left between two pages. */
export async function getRoomMembers(
	{ rid, allUsers, roomType, type, filter, skip = 0, limit = 10 }: MembersQuery,
	workspace: ConnectedWorkspace
) {
	if (workspace.isAtLeast('3.16.0')) {
		const query = {
			roomId: rid,
			offset: skip,
			count: limit,
			...(type !== 'all' && { 'status[]': type }),
			...(filter && { filter })
		};
		const { success, members = [], total } = await workspace.get(roomPath(roomType, 'members'), query, membersReply);
		if (success) return { items: members, total };
	}
	const ask = async (page: { readonly skip: number; readonly limit: number }) =>
		checkOrThrow(
			membersResult,
			await workspace.methodCallWrapper('getUsersOfRoom', rid, allUsers, page),
			'getUsersOfRoom'
		);
	if (!filter) {
		const { records, total } = await ask({ skip, limit });
		return { items: records, total };
	}
	// This method finds nobody by name, so all are read and looked through here.
	const items: UserInfo[] = [];
	for (let start = 0, isLast = false; !isLast; start += LARGE_PAGE) {
		const { records } = await ask({ skip: start, limit: LARGE_PAGE });
		items.push(...records.filter(member => isNamed(member, filter)));
		isLast = records.length < LARGE_PAGE;
	}
	return { items: items.slice(skip), total: items.length };
}

const LARGE_PAGE = 100;

const isNamed = ({ name = '', username = '' }: UserInfo, text: string): boolean =>
	[name, username].some(one => one.toLowerCase().includes(text.toLowerCase()));

/** Only members with a role of the room itself are listed. */
export const getRoomRoles = async (roomId: string, type: string, workspace: ServerCalls) =>
	workspace.get(roomPath(type, 'roles'), { roomId }, replyWith({ roles: v.optional(v.array(roomRole)) }));

/** Adds everybody in the selection. */
export const addUsersToRoom = (rid: string, workspace: ServerCalls) =>
	workspace.methodCallWrapper('addUsersToRoom', {
		rid,
		users: store.getState().selectedUsers.users.map(({ name }) => name)
	});

export const removeUserFromRoom = async ({ roomId, t, userId }: Member, workspace: ServerCalls) =>
	workspace.post(roomPath(t, 'kick'), { roomId, userId });

export const toggleRoomOwner = async (
	{ isOwner, ...member }: Member & { readonly isOwner: boolean },
	workspace: ServerCalls
) => setRole(member, isOwner ? 'addOwner' : 'removeOwner', workspace);

export const toggleRoomLeader = async (
	{ isLeader, ...member }: Member & { readonly isLeader: boolean },
	workspace: ServerCalls
) => setRole(member, isLeader ? 'addLeader' : 'removeLeader', workspace);

export const toggleRoomModerator = async (
	{ isModerator, ...member }: Member & { readonly isModerator: boolean },
	workspace: ServerCalls
) => setRole(member, isModerator ? 'addModerator' : 'removeModerator', workspace);

const setRole = ({ roomId, t, userId }: Member, operation: string, workspace: ServerCalls) =>
	workspace.post(roomPath(t, operation), { roomId, userId });

export const toggleMuteUserInRoom = (
	rid: string,
	username: string,
	userId: string,
	mute: boolean,
	workspace: ServerCalls
): Promise<unknown> =>
	workspace.isAtLeast('6.8.0')
		? workspace.post(mute ? 'rooms.muteUser' : 'rooms.unmuteUser', { roomId: rid, userId })
		: workspace.methodCallWrapper(mute ? 'muteUserInRoom' : 'unmuteUserInRoom', { rid, username });

/** In a direct message: the other person can't write to the user any more. */
export const toggleBlockUser = (rid: string, blocked: string, block: boolean, workspace: ServerCalls) =>
	workspace.methodCallWrapper(block ? 'blockUser' : 'unblockUser', { rid, blocked });

/** The user no longer sees what that person writes in the room. */
export const ignoreUser = (
	{ rid, userId, ignore }: { rid: string; userId: string; ignore: boolean },
	workspace: ServerCalls
) => workspace.get('chat.ignoreUser', { rid, userId, ignore: String(ignore) }, replyWith({}));
