/*
 * Gives the threads screen its two actions: opening a thread and following or leaving one. Both
 * act on what the row hands over; opening also needs the room, to tell the thread's screen where
 * it belongs.
 */
import { useMasterDetail } from '@/helpers/masterDetail';
import { getUidDirectMessage } from '@/helpers/rooms';
import { NavigationService, ROOM } from '@/lib/navigation/navigationService';
import { useOpenOnce } from '@/lib/waits/useOpenOnce';
import { Sdk } from '@/server/service';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';
import { toggleFollowThread } from '@/services/messages/threads/toggleFollowThread';
import type { KnownRoom } from '../params';
import type { ListedThread } from './useThreadList';

export function useThreadActions(room: KnownRoom) {
	const isMasterDetail = useMasterDetail();

	// Going back to the room comes first, so that the thread lies on top of the room and not of
	// this list.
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

	// The wrapper keeps a quick second tap from pushing the same thread twice.
	return {
		openThread: useOpenOnce(open),
		toggleFollowThread: (isFollowing: boolean, threadId: string) => toggleFollowThread(isFollowing, threadId, Sdk)
	};
}
