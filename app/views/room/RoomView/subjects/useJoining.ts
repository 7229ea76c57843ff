import { type RefObject, useRef } from 'react';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { useOneAtATime } from '@/lib/useOneAtATime';
import { takeInquiry, takeResume } from '@/server/livechat';
import { carriedOut } from '@/server/reply';
import { joinRoom } from '@/server/rooms';
import { SubscriptionType } from '@/store/enums';
import { getInquiryQueueSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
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

export function useJoining(room: Room, onJoined: () => void): Joining {
	const { rid, t, joinCodeRequired } = room;
	const inquiryId = useInquiryId(room);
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
	const takeThis = inquiryId ? () => take(inquiryId) : undefined;
	return { join: isLivechat ? takeThis : join, resume, isJoining, joinCode };
}

/** By which a customer's chat is taken. One that never was in the queue has none. */
function useInquiryId({ rid, status, _id }: Room): string | undefined {
	const queued = useAppSelector(state => getInquiryQueueSelector(state).find(inquiry => inquiry.rid === rid)?._id);
	// Somebody else may have taken it since the room was opened, which the workspace then says.
	return queued ?? (status === 'queued' ? _id : undefined);
}
