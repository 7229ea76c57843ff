/*
 * Leads from a message to the thread or discussion it belongs to, and lets the user follow a
 * thread. For a reply, a jump is started first, the thread's name is looked up, and only then is
 * the thread's screen pushed, unless the jump was aborted meanwhile. Discussions are rooms of
 * their own and open through goRoom. The two press handlers wrap these ways for taps: they drop
 * repeated taps and log what fails.
 */
import { StackActions } from '@react-navigation/native';
import { getThreadById } from '@/database/lookups/messages';
import { useMasterDetail } from '@/helpers/masterDetail';
import { makeThreadName } from '@/helpers/rooms';
import i18n from '@/i18n';
import { useDebounce } from '@/lib/debounce';
import { E2E_MESSAGE_TYPE, E2E_STATUS } from '@/lib/e2eConstants';
import log from '@/lib/log';
import { ROOM, useAppNavigation } from '@/lib/navigation/navigationService';
import { showToast } from '@/lib/toast';
import { toggleFollowMessage } from '@/server/messages';
import { getRoomInfo } from '@/services/messages/lookups';
import { getThreadName } from '@/services/messages/threads';
import { goRoom } from '@/services/rooms/goRoom';
import type { RoomViewParams } from './roomParams';
import type { JumpCover } from './useJumpCover';
import type { Room } from './useRoom';

/** Two taps are one. */
const DOUBLE_TAP = 1000;
/**
 * The first tap acts at once, and those that follow within DOUBLE_TAP are dropped rather than run
 * late, which would push the same screen twice.
 */
const FIRST_TAP_ONLY = { leading: true, trailing: false };

/** A thread takes a moment to open. */
const OPENING_TIME = 300;

/** A message that heads a thread or replies in one, or no more than the thread's id. */
interface ThreadTarget {
	readonly id?: string;
	readonly tmid?: string | null;
	readonly tmsg?: string | null;
	/**
	 * Its presence is what tells navToThread that a message without tmid heads a thread.
	 */
	readonly tlm?: Date | string | null;
	readonly msg?: string | null;
	readonly attachments?: readonly { readonly title?: string }[] | null;
	readonly t?: string | null;
	readonly e2e?: string | null;
}

/** The ways from a room's messages into their threads and discussions. */
export function useThreads(
	room: Room,
	{ roomUserId }: Pick<RoomViewParams, 'roomUserId'>,
	{ startJump, cancelJumpToMessage }: JumpCover
) {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const { rid, t, name, fname, prid } = room;

	function pushThread(thread: { readonly tmid: string; readonly name?: string; readonly jumpToMessageId?: string }) {
		// The thread's name goes to the top level, while the nested room keeps the room's own type
		// and name, so the two don't overwrite each other.
		const params = { rid, t: 'thread', roomUserId, room: { rid, t, name, fname, prid }, ...thread };
		navigation.dispatch(StackActions.push(ROOM, params));
	}

	async function navToThread(item: ThreadTarget, jump?: AbortSignal): Promise<void> {
		const { id, tmid } = item;
		if (!tmid) {
			// The message is itself the head, so its own id is the thread's id and its name can be
			// made without a lookup or a jump. A message that heads no thread does nothing here.
			if (item.tlm && id) pushThread({ tmid: id, name: makeThreadName(item) });
			return;
		}
		// A caller that is already jumping passes its signal; otherwise the jump begins here,
		// before the lookups, so that it can be aborted while they run.
		const signal = jump ?? startJump();
		const head = await getThreadById(tmid);
		const isRemoved = head?.t === 'rm';
		const name = isRemoved ? i18n.t('Thread') : item.tmsg || (await getThreadName(rid, tmid, id ?? ''));
		if (signal.aborted) return;
		// Without a name no thread is opened, so the jump has to be ended here.
		if (!name) return cancelJumpToMessage();
		// This concerns a reply that has not been decrypted. A bare thread id brings no message,
		// so its name is used as found.
		const isUnreadable = id && item.t === E2E_MESSAGE_TYPE && item.e2e !== E2E_STATUS.DONE;
		// The thread uncovers the app itself once it has come to the reply.
		if (!id) setTimeout(cancelJumpToMessage, OPENING_TIME);
		pushThread({ tmid, name: isUnreadable ? i18n.t('Encrypted_message') : name, jumpToMessageId: id });
	}

	const onThreadPress = useDebounce((item: ThreadTarget) => navToThread(item).catch(log), DOUBLE_TAP, FIRST_TAP_ONLY);

	const onDiscussionPress = useDebounce(
		(discussionId: string) => navToRoom(discussionId).catch(log),
		DOUBLE_TAP,
		FIRST_TAP_ONLY
	);

	/** Answers whether there is such a room for the user. */
	async function navToRoom(roomId: string, jump?: { jumpToMessageId: string; signal: AbortSignal }): Promise<boolean> {
		const item = await getRoomInfo(roomId);
		// The user may have gone elsewhere meanwhile.
		const isWanted = navigation.isFocused() && !jump?.signal.aborted;
		// isWanted is worked out after the lookup, since the focus or the signal may have changed
		// while it ran.
		if (item && isWanted) await goRoom({ item, isMasterDetail, jumpToMessageId: jump?.jumpToMessageId });
		// This is true even when the room was found but not opened because the user had moved on,
		// so a caller can tell that from a room that doesn't exist.
		return !!item;
	}

	async function toggleFollowThread(isFollowing: boolean, tmid: string): Promise<void> {
		try {
			// isFollowing is the state before the tap, so its opposite is sent. The toast comes
			// only after the call has succeeded; a failure is logged and shows nothing.
			await toggleFollowMessage(tmid, !isFollowing);
			showToast(i18n.t(isFollowing ? 'Unfollowed_thread' : 'Following_thread'));
		} catch (error) {
			log(error);
		}
	}

	async function fetchThreadName(tmid: string, messageId: string): Promise<string | undefined> {
		const head = await getThreadById(tmid);
		return head?.t === 'rm' ? i18n.t('Message_removed') : getThreadName(rid, tmid, messageId);
	}

	return { navToThread, onThreadPress, onDiscussionPress, navToRoom, toggleFollowThread, fetchThreadName };
}
