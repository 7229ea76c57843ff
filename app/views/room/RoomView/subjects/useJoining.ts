import { type RefObject, useRef } from 'react';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { useOneAtATime } from '@/lib/useOneAtATime';
import { takeInquiry, takeResume } from '@/server/livechat';
import { carriedOut } from '@/server/reply';
import { joinRoom } from '@/server/rooms';
import { SubscriptionType } from '@/store/enums';
import { type JoinCodeHandle, wantsJoinCode } from '../JoinCode';
import type { Room } from '../useRoom';

interface Joining {
	/** Absent where the user can't join by themself. */
	readonly join?: () => void;
	/** Goes on with a customer's chat that is on hold. */
	readonly resume: () => void;
	readonly isJoining: boolean;
	/** For the dialog that asks for the room's code. */
	readonly joinCode: RefObject<JoinCodeHandle | null>;
}

export function useJoining({ rid, t, joinCodeRequired, _id }: Room, onJoined: () => void): Joining {
	const joinCode = useRef<JoinCodeHandle>(null);
	const askForCode = () => joinCode.current?.show();
	const { isBusy: isJoining, run } = useOneAtATime();

	function join(): void {
		logEvent(events.ROOM_JOIN);
		if (joinCodeRequired) {
			askForCode();
			return;
		}
		void run(async () => {
			try {
				if (await carriedOut(joinRoom(rid, null, t ?? ''))) onJoined();
			} catch (error) {
				// A search doesn't tell whether the room has a code.
				if (wantsJoinCode(error)) askForCode();
				else tellFailure(error);
			}
		});
	}

	const carryOut = (call: () => Promise<unknown>) =>
		void run(async () => {
			try {
				if (await carriedOut(call())) onJoined();
			} catch (error) {
				tellFailure(error);
			}
		});

	function resume(): void {
		logEvent(events.ROOM_RESUME);
		carryOut(() => takeResume(rid));
	}

	/** Another agent may be quicker. */
	function take(inquiryId: string): void {
		logEvent(events.ROOM_JOIN);
		carryOut(() => takeInquiry(inquiryId));
	}

	const isLivechat = t === SubscriptionType.OMNICHANNEL;
	// Only a chat that comes from the queue can be taken.
	const takeThis = _id ? () => take(_id) : undefined;
	return { join: isLivechat ? takeThis : join, resume, isJoining, joinCode };
}
