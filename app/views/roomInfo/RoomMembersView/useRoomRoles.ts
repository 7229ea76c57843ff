/*
 * Keeps a room's roles in state, reading them on mount, when the room or the need for them
 * changes, and whenever `fetchRoles` is called. They stay undefined until a reading succeeds.
 */
import { useCallback, useEffect, useState } from 'react';
import { isGroupChat } from '@/helpers/rooms';
import type { KnownRoom } from '../params';
import { fetchRoomMembersRoles, type RoomRoles } from './memberActions';

/** Who holds which role in the room. Nobody does in a group conversation. */
export function useRoomRoles(room: KnownRoom, isWanted: boolean) {
	const [roomRoles, setRoomRoles] = useState<RoomRoles>();
	const { rid, t = '' } = room;
	const hasRoles = isWanted && !isGroupChat(room);

	const fetchRoles = useCallback(async () => {
		if (hasRoles) await fetchRoomMembersRoles(t, rid, setRoomRoles);
	}, [hasRoles, t, rid]);
	// `void` keeps the promise from being returned as a clean-up function.
	useEffect(() => void fetchRoles(), [fetchRoles]);

	return { roomRoles, fetchRoles };
}
