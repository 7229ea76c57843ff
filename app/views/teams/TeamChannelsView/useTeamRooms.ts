import { useCallback, useEffect } from 'react';
import type { ListedRoom } from '@/containers/RoomItem';
import { usePages } from '@/lib/react/usePages';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { getTeamListRoom, type TeamRoom } from '@/server/calls/teams';
import { useWorkspace } from '@/server/useWorkspace';
import { onRoomGone } from '@/services/rooms/announceRemoval';

const PAGE_SIZE = 25;

/** A room of the team, which the user may not belong to. */
export interface ListedTeamRoom extends ListedRoom {
	readonly _id: string;
	/** New members of the team join it by themselves. */
	readonly teamDefault?: boolean;
}

/** All rooms of the team, and those found by name. */
export function useTeamRooms(teamId: string, text: string) {
	const all = usePages(useLoad(teamId), PAGE_SIZE);
	const found = usePages(useLoad(teamId, text), PAGE_SIZE);
	const both = [all.pages, found.pages];
	const { readAgain } = useStableHandlers({
		readAgain() {
			for (const pages of both) pages.reload();
		}
	});
	useEffect(() => onRoomGone(readAgain), [readAgain]);
	return {
		all,
		found,
		/** For when the workspace refuses something: somebody else may have changed the list. */
		readAgain,
		update(id: string, changes: Partial<ListedTeamRoom>): void {
			for (const pages of both) pages.update(id, changes);
		},
		remove(id: string): void {
			for (const pages of both) pages.remove(id);
		}
	};
}

/** An empty text finds nothing, and the workspace isn't asked. */
function useLoad(teamId: string, filter?: string) {
	const workspace = useWorkspace();
	return useCallback(
		async (offset: number): Promise<readonly ListedTeamRoom[]> => {
			if (filter === '') return [];
			const query = { teamId, offset, count: PAGE_SIZE, type: 'all', filter } as const;
			const { success, rooms } = await getTeamListRoom(query, workspace);
			if (!success || !rooms) throw new Error('The rooms of the team did not come');
			return rooms.map(toListedRoom);
		},
		[workspace, teamId, filter]
	);
}

const toListedRoom = (room: TeamRoom): ListedTeamRoom => ({
	_id: room._id,
	rid: room._id,
	t: room.t ?? '',
	name: room.name,
	fname: room.fname,
	prid: room.prid,
	abacAttributes: room.abacAttributes,
	lastMessage: room.lastMessage && { ...room.lastMessage, attachments: room.lastMessage.attachments ?? undefined },
	roomUpdatedAt: room.lm ? new Date(room.lm) : undefined,
	teamDefault: room.teamDefault
});
