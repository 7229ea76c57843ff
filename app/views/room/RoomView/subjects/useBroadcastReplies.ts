import { useDispatch } from 'react-redux';
import { replyBroadcast } from '@/store/actions/messages';
import type { RoomHandlers } from './RoomHandlers';

/** A message in a broadcast room is answered in a direct message to its author. */
export function useBroadcastReplies(): RoomHandlers {
	const dispatch = useDispatch();
	return { replyBroadcast: ({ id, u }) => void dispatch(replyBroadcast({ id, u: u ?? undefined })) };
}
