import { createContext, memo, useCallback, useContext, useMemo, useSyncExternalStore } from 'react';
import { MessageContainer } from '@/containers/message';
import type { MessageItem } from '@/containers/message/messageItem';
import { getBadgeColor } from '@/helpers/rooms';
import { isLoaderType, MessageTypeLoad } from '@/services/messages/history/loaderRows';
import { useTheme } from '@/theme/ThemeContext';
import { LoadMore } from './LoadMore';
import type { MessageRow } from './MessageList/useMessages';
import type { Room } from './useRoom';

interface RowSurroundings {
	readonly room: Room;
	readonly lastSeen: Date | null;
	onLongPress?(message: MessageItem): void;
}

/** What the rows of one screen share. */
export const RowSurroundingsContext = createContext<RowSurroundings>({ room: { rid: '' }, lastSeen: null });

interface RoomRowProps {
	item: MessageRow;
	/** The next older row. */
	previousItem?: MessageRow;
	highlighted: boolean;
}

/** A message, or the place of messages that are yet to be loaded, with the day or the unread part that begins there. */
export const RoomRow = memo(({ item, previousItem, highlighted }: RoomRowProps) => {
	const { room, lastSeen, onLongPress } = useContext(RowSurroundingsContext);
	const { theme } = useTheme();
	const { id, t } = item;
	const ts = useTime(item);
	const isReplyInRoom = 'tmid' in item && !!item.tmid;
	const dateSeparator = ts.toDateString() === previousItem?.ts.toDateString() ? undefined : ts;
	const showUnreadSeparator = startsUnread(lastSeen, ts, previousItem?.ts);

	if (isLoaderType(t)) {
		const isOldest = !previousItem || ('tmid' in previousItem && !!previousItem.tmid);
		return (
			<LoadMore
				rid={room.rid}
				t={room.t ?? ''}
				loaderId={id}
				type={t}
				runOnRender={t === MessageTypeLoad.MORE && isOldest}
				dateSeparator={dateSeparator}
				showUnreadSeparator={showUnreadSeparator}
			/>
		);
	}
	return (
		<MessageContainer
			item={item}
			previousItem={previousItem}
			// In the room a reply only leads to its thread.
			onLongPress={isReplyInRoom ? undefined : onLongPress}
			isIgnored={!!item.u && !!room.ignored?.includes(item.u._id)}
			threadBadgeColor={getBadgeColor({ subscription: room, messageId: id, theme })}
			highlighted={highlighted}
			dateSeparator={dateSeparator}
			showUnreadSeparator={showUnreadSeparator}
		/>
	);
});
RoomRow.displayName = 'RoomRow';

/** What was written here bears this device's time until the workspace has given it its own. */
function useTime(item: MessageRow): Date {
	const subscribe = useCallback((onChange: () => void) => item.experimentalSubscribe(onChange), [item]);
	const time = useSyncExternalStore(subscribe, () => item.ts.getTime());
	return useMemo(() => new Date(time), [time]);
}

function startsUnread(lastSeen: Date | null, time: Date, timeBefore?: Date): boolean {
	if (!lastSeen) return false;
	return timeBefore ? time >= lastSeen && timeBefore < lastSeen : time > lastSeen;
}
