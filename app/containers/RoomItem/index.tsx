import { Model } from '@nozbe/watermelondb';
import { memo, useEffect } from 'react';
import i18n from '@/i18n';
import { ErrorBoundary } from '@/lib/react/ErrorBoundary';
import { isScreenReaderEnabled } from '@/platform/accessibility';
import { isExternalKeyboardConnected } from '@/platform/input/externalKeyboard';
import { currentWorkspace } from '@/server/connectedWorkspace';
import { RoomItem, type RoomItemLayout } from './RoomItem';
import { offerActions } from './roomActions';
import { type ListedRoom, type Reader, useRoomRow } from './roomRow';

export type { ListedRoom } from './roomRow';

interface RoomItemContainerProps extends Reader, RoomItemLayout {
	item: ListedRoom;
	/** Give both handlers stable identities: then a new list redraws only the rows that have changed. */
	onPress?: (item: ListedRoom) => void;
	/** Takes the place of the sheet with the room's actions. */
	onLongPress?: (item: ListedRoom) => void;
}

/** The row of a room, which follows the room as it is stored. */
export const RoomItemContainer = memo((props: RoomItemContainerProps) => (
	<ErrorBoundary fallback={retry => <BrokenRoom {...props} onRetry={retry} />}>
		<StoredRoom {...props} />
	</ErrorBoundary>
));
RoomItemContainer.displayName = 'RoomItemContainer';

/** A room that can't be drawn is still there to be opened. */
function BrokenRoom({
	item,
	onPress,
	onLongPress: _,
	onRetry,
	...layout
}: RoomItemContainerProps & { onRetry: () => void }) {
	useEffect(() => (item instanceof Model ? item.experimentalSubscribe(onRetry) : undefined), [item, onRetry]);
	return <RoomItem {...layout} rid={item.rid} name={i18n.t('Part_failed')} onPress={() => onPress?.(item)} />;
}

function StoredRoom(props: RoomItemContainerProps) {
	const { item, onPress, onLongPress, ...layout } = props;
	const { username, useRealName, showLastMessage, swipeEnabled = true } = layout;
	const room = useRoomRow(item, { username, useRealName, showLastMessage });

	async function longPress(): Promise<void> {
		if (onLongPress) return onLongPress(item);
		const workspace = currentWorkspace();
		const cantSwipe = isExternalKeyboardConnected() || (await isScreenReaderEnabled());
		if (swipeEnabled && cantSwipe && workspace?.isCurrent()) await offerActions(item.rid);
	}

	return (
		<RoomItem
			{...layout}
			{...room}
			onPress={() => onPress?.(item)}
			onLongPress={longPress}
			testID={`rooms-list-view-item-${room.name}`}
		/>
	);
}
