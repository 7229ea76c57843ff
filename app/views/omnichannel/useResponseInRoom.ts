import log from '@/lib/log';
import { goRoom } from '@/services/rooms/goRoom';
import type { KnownRoom } from '@/views/roomInfo/params';

/** Brings the user back to the room, with the text in the place of what they had typed. */
export function useResponseInRoom(room: KnownRoom | undefined): (text: string) => void {
	return text => {
		if (room?.rid) goRoom({ item: room, usedCannedResponse: text }).catch(log);
	};
}
