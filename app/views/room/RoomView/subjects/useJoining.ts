import log, { events, logEvent } from '@/lib/log';
import { joinRoom } from '@/server/rooms';
import { SubscriptionType } from '@/store/enums';
import type { Room } from '../useRoom';

/** How the user joins the room; nothing where they can't by themself. */
export function useJoining({ rid, t, joinCodeRequired }: Room, onJoined: () => void): (() => void) | undefined {
	// A room with a join code, or a customer's chat, can't be joined this way.
	if (joinCodeRequired || t === SubscriptionType.OMNICHANNEL) return undefined;
	return () => {
		logEvent(events.ROOM_JOIN);
		joinRoom(rid, null, t ?? '')
			.then(onJoined)
			.catch(log);
	};
}
