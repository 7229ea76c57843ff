import { tellFailure } from '@/helpers/alerts';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getUidDirectMessage } from '@/helpers/rooms';
import i18n from '@/i18n';
import { NavigationService, ROOM } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/signals/toast';
import { useDebounce } from '@/lib/waits/debounce';
import { toggleFollowMessage } from '@/server/calls/messages';
import { carriedOut } from '@/server/calls/reply';
import { Sdk } from '@/server/service';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';
import type { KnownRoom } from '../params';
import type { ListedThread } from './useThreadList';

/** How long further taps are dropped after one, in milliseconds. */
const TAP_PAUSE = 1000;

export function useThreadActions(room: KnownRoom) {
	const isMasterDetail = useMasterDetail();

	function open(thread: ListedThread): void {
		const { rid, t, name, fname, prid } = room;
		NavigationService.popToRoom(isMasterDetail);
		NavigationService.push(ROOM, {
			rid,
			tmid: thread.id,
			name: makeThreadName(thread),
			t: 'thread',
			roomUserId: getUidDirectMessage(room),
			room: { rid, t, name, fname, prid }
		});
	}

	async function toggleFollowThread(isFollowing: boolean, threadId: string): Promise<void> {
		try {
			const isDone = await carriedOut(toggleFollowMessage(threadId, !isFollowing, Sdk));
			if (isDone) showToast(i18n.t(isFollowing ? 'Unfollowed_thread' : 'Following_thread'));
		} catch (error) {
			tellFailure(error);
		}
	}

	return { openThread: useDebounce(open, TAP_PAUSE, { leading: true, trailing: false }), toggleFollowThread };
}
