/** Where a message stands among its neighbours. */
import { useShallow } from 'zustand/react/shallow';
import { useBroadcast, useIsThreadRoom, useMessageGroupingPeriod } from '../room/roomStore';
import type { MessageItem } from './messageItem';
import { hasFailed, useMessageStore } from './messageStore';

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

export function useMessageGrouping(): boolean {
	const broadcast = !!useBroadcast();
	const groupingPeriod = useMessageGroupingPeriod();
	return useMessageStore(({ item, previousItem }) =>
		computeIsHeader({ item, previousItem, broadcast, groupingPeriod })
	);
}

/** In a room's timeline: whether the message is a reply in a thread, and whether a run of that thread's replies starts. */
export function useThreadPosition(): { isThreadReply: boolean; isThreadSequential: boolean } {
	const isThreadRoom = useIsThreadRoom();
	return useMessageStore(
		useShallow(({ item: { tmid }, previousItem }) => {
			const isThreadSequential = !isThreadRoom && !!tmid;
			return {
				isThreadReply: isThreadSequential && !!previousItem && previousItem.tmid !== tmid && previousItem.id !== tmid,
				isThreadSequential
			};
		})
	);
}
