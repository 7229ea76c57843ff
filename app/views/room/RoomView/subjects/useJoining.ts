import { type RefObject, useRef } from 'react';
import { getSubscriptionByRoomId } from '@/database/lookups/subscriptions';
import type { Subscription } from '@/database/models/workspace/Subscription';
import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { sleep } from '@/lib/waits/sleep';
import { takeInquiry, takeResume } from '@/server/calls/livechat';
import { carriedOut } from '@/server/calls/reply';
import { joinRoom } from '@/server/calls/rooms';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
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
	const { database } = useWorkspace();

	function join(): void {
		logEvent(events.ROOM_JOIN);
		if (joinCodeRequired) {
			askForCode();
			return;
		}
		void run(async () => {
			try {
				if (await carriedOut(joinRoom(rid, null, t ?? '', Sdk))) onJoined();
			} catch (error) {
				// A search doesn't tell whether the room has a code.
				if (wantsJoinCode(error)) askForCode();
				else tellFailure(error);
			}
		});
	}

	const carryOut = (call: () => Promise<unknown>, isDone: (chat: Subscription | null) => boolean) =>
		void run(async () => {
			try {
				const answer = call().catch(async error => {
					// The workspace may have heard it twice, as the first answer was lost, and tells of the chat in a moment.
					await sleep(NEWS_DELAY);
					if (!isDone(await getSubscriptionByRoomId(rid, database))) throw error;
				});
				if (await carriedOut(answer)) onJoined();
			} catch (error) {
				tellFailure(error);
			}
		});

	/** The customer may be quicker. */
	function resume(): void {
		logEvent(events.ROOM_RESUME);
		carryOut(
			() => takeResume(rid, Sdk),
			chat => !!chat && !chat.onHold
		);
	}

	/** Another agent may be quicker. */
	function take(inquiryId: string): void {
		logEvent(events.ROOM_JOIN);
		carryOut(
			() => takeInquiry(inquiryId, Sdk),
			chat => !!chat
		);
	}

	const isLivechat = t === SubscriptionType.OMNICHANNEL;
	const takeThis = inquiryId ? () => take(inquiryId) : undefined;
	return { join: isLivechat ? takeThis : join, resume, isJoining, joinCode };
}

const NEWS_DELAY = 1000;

/** By which a customer's chat is taken. One that never was in the queue has none, nor has one that somebody has taken. */
function useInquiryId({ rid, status, _id }: Room): string | undefined {
	const queued = useAppSelector(state => getInquiryQueueSelector(state).find(inquiry => inquiry.rid === rid)?._id);
	const isQueueKnown = useAppSelector(({ inquiry }) => inquiry.enabled);
	return queued ?? (status === 'queued' && !isQueueKnown ? _id : undefined);
}
