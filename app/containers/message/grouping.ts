/** Where a message stands among its neighbours. */
import type { MessageRoomStore } from '../room/roomStore';
import type { MessageItem } from './messageItem';
import { hasFailed, type MessageStore, useInRow } from './messageStore';

interface Neighbours {
	readonly item: MessageItem;
	readonly previousItem?: MessageItem;
	readonly broadcast: boolean;
	/** In seconds. */
	readonly groupingPeriod?: number;
}

/** Whether a message shows its author and time, or continues what the same person has just written. */
export function computeIsHeader({ item, previousItem, broadcast, groupingPeriod }: Neighbours): boolean {
	if (hasFailed(item) || hasFailed(previousItem)) return true;
	if (!previousItem || groupingPeriod == null) return true;
	const { ts } = item;
	const { ts: previousTs } = previousItem;
	if (!(ts instanceof Date && previousTs instanceof Date)) return true;
	return (
		ts.toDateString() !== previousTs.toDateString() ||
		item.u?.username !== previousItem.u?.username ||
		item.groupable === false ||
		previousItem.groupable === false ||
		broadcast ||
		ts.getTime() - previousTs.getTime() >= groupingPeriod * 1000 ||
		// A record holds null where a plain object lacks the field.
		(item.tmid ?? null) !== (previousItem.tmid ?? null) ||
		item.t === 'rm' ||
		previousItem.t === 'rm'
	);
}

/** The same of a row, as a selector for its hooks. */
export const startsGroup = (
	item: MessageItem,
	{ broadcast = false, Message_GroupingPeriod: groupingPeriod }: MessageRoomStore,
	{ previousItem }: MessageStore
): boolean => computeIsHeader({ item, previousItem, broadcast, groupingPeriod });

export const useMessageGrouping = (): boolean => useInRow(startsGroup);

/** In a room's timeline, not in its thread. */
export const isThreadReplyInRoom = ({ tmid }: MessageItem, { isThreadRoom }: MessageRoomStore): boolean =>
	!isThreadRoom && !!tmid;

/** In a room's timeline: whether the message is a reply in a thread, and whether a run of that thread's replies starts. */
export const useThreadPosition = (): { isThreadReply: boolean; isThreadSequential: boolean } =>
	useInRow((item, room, { previousItem }) => {
		const { tmid } = item;
		const isThreadSequential = isThreadReplyInRoom(item, room);
		return {
			isThreadReply: isThreadSequential && !!previousItem && previousItem.tmid !== tmid && previousItem.id !== tmid,
			isThreadSequential
		};
	});
