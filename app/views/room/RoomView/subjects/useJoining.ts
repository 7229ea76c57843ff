import { type RefObject, useRef } from 'react';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { joinRoom } from '@/server/rooms';
import { SubscriptionType } from '@/store/enums';
import { type JoinCodeHandle, wantsJoinCode } from '../JoinCode';
import type { Room } from '../useRoom';

interface Joining {
	/** Absent where the user can't join by themself. */
	readonly join?: () => void;
	/** For the dialog that asks for the room's code. */
	readonly joinCode: RefObject<JoinCodeHandle | null>;
}

export function useJoining({ rid, t, joinCodeRequired }: Room, onJoined: () => void): Joining {
	const joinCode = useRef<JoinCodeHandle>(null);
	const askForCode = () => joinCode.current?.show();

	function join(): void {
		logEvent(events.ROOM_JOIN);
		if (joinCodeRequired) {
			askForCode();
			return;
		}
		joinRoom(rid, null, t ?? '')
			.then(onJoined)
			// A search doesn't tell whether the room has a code.
			.catch(error => (wantsJoinCode(error) ? askForCode() : tellFailure(error)));
	}

	// A customer's chat is taken, not joined.
	return { join: t === SubscriptionType.OMNICHANNEL ? undefined : join, joinCode };
}
