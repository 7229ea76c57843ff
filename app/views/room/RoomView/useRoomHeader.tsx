/*
 * Builds the navigation header of an open room or thread, and a bare one for a screen without a
 * room. Both hooks hand their options to the navigator in a layout effect, so the header is set
 * before the screen is painted. The effects run again only when a value they list has changed; a
 * handler that was made anew on each render would set the whole header each time.
 */
import { useLayoutEffect } from 'react';
import { View } from 'react-native';
import { RoomHeaderContainer } from '@/containers/RoomHeader';
import { getRoomTitle, getUidDirectMessage, isGroupChat, isInviteSubscription } from '@/helpers/rooms';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import type { OmnichannelPermissions } from '@/views/roomInfo/params';
import type { OpenRoomParams } from '../params';
import { LeftButtons } from './header/LeftButtons';
import { RightButtonsContainer } from './header/RightButtons';
import type { RoomHandlers } from './subjects/RoomHandlers';
import type { Room } from './useRoom';

const HEIGHT = 37;

/** Always the same functions. */
interface HeaderHandlers extends Pick<RoomHandlers, 'toggleFollowThread' | 'closeEmojiAndAction'> {
	readonly goRoomActionsView: () => void;
}

export function useRoomHeader(
	room: Room,
	{ tmid, name, roomUserId }: OpenRoomParams,
	omnichannelPermissions: OmnichannelPermissions,
	{ goRoomActionsView, toggleFollowThread, closeEmojiAndAction }: HeaderHandlers
): void {
	const navigation = useAppNavigation();

	useLayoutEffect(() => {
		const roomTitle = getRoomTitle(room);
		// In a thread the heading is the thread's name, or empty when none was passed, and the
		// room's title moves to parentTitle. Outside a thread the heading is the room's title and
		// parentTitle stays empty.
		const title = tmid ? (name ?? '') : roomTitle;
		navigation.setOptions({
			// Browsers keep it in their history. A thread's name is what somebody has said.
			title: roomTitle,
			headerLeft: () => <LeftButtons room={room} tmid={tmid} goRoomActionsView={goRoomActionsView} />,
			headerTitle: () => (
				<RoomHeaderContainer
					prid={room.prid}
					tmid={tmid}
					title={title}
					parentTitle={tmid ? roomTitle : ''}
					teamMain={room.teamMain ?? false}
					subtitle={room.topic}
					type={room.t}
					roomUserId={getUidDirectMessage(room) ?? roomUserId}
					visitor={room.visitor}
					isGroupChat={isGroupChat(room)}
					sourceType={room.source}
					abacAttributes={room.abacAttributes}
					disabled={isInviteSubscription(room)}
					onPress={goRoomActionsView}
					testID={`room-view-title-${title}`}
				/>
			),
			headerRight: () => (
				<RightButtonsContainer
					room={room}
					tmid={tmid}
					omnichannelPermissions={omnichannelPermissions}
					toggleFollowThread={toggleFollowThread}
					closeEmojiAndAction={closeEmojiAndAction}
				/>
			)
		});
	}, [
		navigation,
		room,
		tmid,
		name,
		roomUserId,
		omnichannelPermissions,
		goRoomActionsView,
		toggleFollowThread,
		closeEmojiAndAction
	]);
}

/** For the empty pane beside the rooms list. */
export function useEmptyHeader(): void {
	const navigation = useAppNavigation();
	const { fontScale } = useWindowMetrics();
	useLayoutEffect(() => {
		// The view holds nothing but its height, which grows with the user's font size: at a scale
		// of 2 it is 74 high. That is why fontScale is among the dependencies.
		navigation.setOptions({ headerLeft: () => <View style={{ height: HEIGHT * fontScale }} />, headerTitle: '' });
	}, [navigation, fontScale]);
}
