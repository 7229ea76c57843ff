/*
 * Leads from a message into its thread, and gives the room its handlers for threads. A message
 * without a tmid heads the thread itself, so the thread is pushed at once. A reply needs the head
 * and a name looked up first, which happens under the jump cover, and the signal is asked after
 * those waits. Leaving the room sets off the telling of lost threads.
 */
import { useEffect } from 'react';
import { getThreadById } from '@/database/lookups/messages';
import i18n from '@/i18n';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { ROOM, useAppNavigation } from '@/lib/navigation/navigationService';
import { useOpenOnce } from '@/lib/waits/useOpenOnce';
import { isDeleted } from '@/services/messages/deletedMessages';
import { tellOfLostThreads } from '@/services/messages/threads/lostThreads';
import { makeThreadName } from '@/services/messages/threads/makeThreadName';
import { getThreadName } from '@/services/messages/threads/threads';
import { toggleFollowThread } from '@/services/messages/threads/toggleFollowThread';
import type { RoomScreen } from '../useRoomScreen';
import type { RoomHandlers } from './RoomHandlers';

/** A thread takes a moment to open. */
const OPENING_TIME = 300;

/** A message that heads a thread, or will with the first reply, or replies in one; or no more than the thread's id. */
interface ThreadTarget {
	readonly id?: string;
	readonly tmid?: string | null;
	readonly tmsg?: string | null;
	readonly msg?: string | null;
	readonly attachments?: readonly { readonly title?: string }[] | null;
	readonly t?: string | null;
	readonly e2e?: string | null;
}

/** The way from a message into its thread. */
export function useNavToThread({ workspace, room, params: { roomUserId }, cover }: RoomScreen) {
	const navigation = useAppNavigation();
	const { startJump, cancelJumpToMessage } = cover;
	const { rid, t, name, fname, prid } = room;

	function pushThread(thread: { readonly tmid: string; readonly name?: string; readonly jumpToMessageId?: string }) {
		// The name beside rid is the thread's, the one inside room is the room's own.
		const params = { rid, t: 'thread', roomUserId, room: { rid, t, name, fname, prid }, ...thread };
		navigation.push(ROOM, params);
	}

	return async function navToThread(item: ThreadTarget, jump?: AbortSignal): Promise<void> {
		const { id, tmid } = item;
		if (!tmid) {
			if (id) pushThread({ tmid: id, name: makeThreadName(item) });
			return;
		}
		// startJump aborts the jump that is running, so a caller in the middle of one passes its
		// own signal instead.
		const signal = jump ?? startJump();
		const head = await getThreadById(tmid, workspace.database);
		const isRemoved = head?.t === 'rm';
		// A removed head gets a general title, even if the reply still carries its text in tmsg.
		// The name is looked up only when tmsg is empty.
		const name = isRemoved ? i18n.t('Thread') : item.tmsg || (await getThreadName(rid, tmid, id ?? '', workspace));
		// The cover may belong to a later jump by now, so it is left alone here.
		if (signal.aborted) return;
		// This jump still holds the cover, which would otherwise stay over the app with no thread
		// opening.
		if (!name) return cancelJumpToMessage();
		const isUnreadable = id && item.t === E2E_MESSAGE_TYPE && item.e2e !== E2E_STATUS.DONE;
		// The thread uncovers the app itself once it has come to the reply.
		if (!id) setTimeout(cancelJumpToMessage, OPENING_TIME);
		pushThread({ tmid, name: isUnreadable ? i18n.t('Encrypted_message') : name, jumpToMessageId: id });
	};
}

export function useThreads(screen: RoomScreen): RoomHandlers {
	const { workspace, room } = screen;
	const { rid } = room;
	const navToThread = useNavToThread(screen);
	const onThreadPress = useOpenOnce((item: ThreadTarget) => navToThread(item).catch(log));
	// There is only a cleanup, so this runs when the screen goes or the room or workspace changes,
	// not on opening.
	useEffect(() => () => void tellOfLostThreads(rid, workspace), [rid, workspace]);

	async function fetchThreadName(tmid: string, messageId: string): Promise<string | undefined> {
		const head = await getThreadById(tmid, workspace.database);
		// Either sign is enough, so a thread whose head isn't stored can still count as removed.
		return head?.t === 'rm' || isDeleted(workspace.database, tmid)
			? i18n.t('Message_removed')
			: getThreadName(rid, tmid, messageId, workspace);
	}

	return {
		onThreadPress,
		toggleFollowThread: (isFollowing, tmid) => toggleFollowThread(isFollowing, tmid, workspace),
		fetchThreadName
	};
}
