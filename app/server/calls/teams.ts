/** Calls about teams. */
import * as v from 'valibot';
import type { Checked } from '@/lib/schema';
import type { ServerCalls } from '@/server/serverCalls';
import type { NewRoom } from '@/store/types';
import { replyWith } from './reply';
import { serverRoom } from './rooms';
import { TEAM_TYPE } from './roomTypes';

const teamRoom = v.looseObject({
	...serverRoom.entries,
	/** New members of the team join it by themselves. */
	teamDefault: v.optional(v.boolean())
});

export interface TeamRoom extends Checked<typeof teamRoom> {}

const memberRoom = v.looseObject({ ...serverRoom.entries, isLastOwner: v.optional(v.boolean()) });

const team = v.looseObject({
	_id: v.string(),
	roomId: v.string(),
	type: v.optional(v.number()),
	name: v.optional(v.string())
});

interface TeamRoomsQuery {
	readonly teamId: string;
	readonly count: number;
	readonly offset: number;
	readonly type: 'all' | 'autoJoin';
	readonly filter?: string;
}

export const createTeam = (
	{ name, users, type, readOnly, broadcast, encrypted }: Omit<NewRoom, 'teamId'>,
	workspace: ServerCalls
) =>
	workspace.post(
		'teams.create',
		{
			name,
			members: users,
			type: type ? TEAM_TYPE.PRIVATE : TEAM_TYPE.PUBLIC,
			room: { readOnly, extraData: { broadcast, encrypted } }
		},
		replyWith({ team: v.optional(team) })
	);

/** The room becomes the main room of a new team. */
export function convertChannelToTeam(
	{ rid, name, type }: { rid: string; name: string; type: string },
	workspace: ServerCalls
) {
	if (type !== 'c') return workspace.post('groups.convertToTeam', { roomId: rid, roomName: name });
	return workspace.post('channels.convertToTeam', {
		channelId: rid,
		...(!workspace.isAtLeast('4.8.0') && { channelName: name })
	});
}

/** `selected` are the ids of the team's rooms to delete; the others go on without a team. */
export const convertTeamToChannel = (
	{ teamId, selected }: { teamId: string; selected?: readonly string[] },
	workspace: ServerCalls
) => workspace.post('teams.convertToChannel', { teamId, ...(selected?.length && { roomsToRemove: selected }) });

export const addRoomsToTeam = (
	{ teamId, rooms }: { teamId: string; rooms: readonly string[] },
	workspace: ServerCalls
) => workspace.post('teams.addRooms', { teamId, rooms });

export const removeTeamRoom = ({ roomId, teamId }: { roomId: string; teamId: string }, workspace: ServerCalls) =>
	workspace.post('teams.removeRoom', { roomId, teamId }, replyWith({ room: v.optional(serverRoom) }));

export const updateTeamRoom = ({ roomId, isDefault }: { roomId: string; isDefault: boolean }, workspace: ServerCalls) =>
	workspace.post('teams.updateRoom', { roomId, isDefault });

export const getTeamListRoom = ({ teamId, count, offset, type, filter }: TeamRoomsQuery, workspace: ServerCalls) =>
	workspace.get(
		'teams.listRooms',
		{ teamId, count, offset, type, ...(filter && { filter }) },
		replyWith({ rooms: v.optional(v.array(teamRoom)) })
	);

/** The team's rooms to which that person belongs. */
export const teamListRoomsOfUser = ({ teamId, userId }: { teamId: string; userId: string }, workspace: ServerCalls) =>
	workspace.get('teams.listRoomsOfUser', { teamId, userId }, replyWith({ rooms: v.optional(v.array(memberRoom)) }));

/** `rooms` are the ids of the team's rooms to leave as well. */
export const leaveTeam = (
	{ teamId, rooms }: { readonly teamId?: string; readonly rooms?: readonly string[] },
	workspace: ServerCalls
) => workspace.post('teams.leave', { teamId, ...(rooms?.length && { rooms }) });

/** `rooms` are the ids of the team's rooms from which that person is removed as well. */
export const removeTeamMember = (
	{ teamId, userId, rooms }: { teamId: string; userId: string; rooms?: readonly string[] },
	workspace: ServerCalls
) => workspace.post('teams.removeMember', { teamId, userId, ...(rooms?.length && { rooms }) });

/** `roomsToRemove` are the ids of the team's rooms to delete as well; the others go on without a team. */
export const deleteTeam = (
	team: { readonly teamId?: string; readonly roomsToRemove?: readonly string[] },
	workspace: ServerCalls
) => workspace.post('teams.delete', team);
