/*
 * Reads the workspace and the login once through hooks and returns a plain function that joins
 * them with a room's own fields into an address. As the hooks have already run by then, that
 * function may be called in a loop or a handler.
 */
import { shallowEqual } from 'react-redux';
import type { RoomFields } from '@/database/models/workspace/Subscription';
import { getRoomAvatar } from '@/helpers/rooms';
import { getAvatarURL } from '@/lib/addresses/avatarUrl';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useAvatarWorkspace } from './useAvatarWorkspace';

type PicturedRoom = RoomFields<'rid' | 't' | 'name' | 'fname' | 'prid' | 'uids' | 'usernames' | 'avatarETag'>;

/** For what takes only a picture's address: tells where that of a room is. */
export function useRoomAvatarUrl(): (room: PicturedRoom) => string {
	const workspace = useAvatarWorkspace();
	// Picks only two fields, so other changes to the user cause no new render.
	const login = useAppSelector(state => {
		const { id, token } = getUserSelector(state);
		return { userId: id, token };
	}, shallowEqual);
	return room =>
		getAvatarURL({
			...workspace,
			...login,
			text: getRoomAvatar(room),
			type: room.t,
			rid: room.rid,
			avatarETag: room.avatarETag ?? undefined
		});
}
