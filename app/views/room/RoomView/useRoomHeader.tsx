import { useLayoutEffect } from 'react';
import { View } from 'react-native';
import { RoomHeaderContainer } from '@/containers/RoomHeader';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, getUidDirectMessage, isGroupChat, isInviteSubscription } from '@/helpers/rooms';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import type { OpenRoomParams } from '../params';
import type { Room } from './useRoom';

const HEIGHT = 37;

export function useRoomHeader(
	room: Room,
	{ tmid, name, roomUserId }: OpenRoomParams,
	/** Always the same function. */
	goRoomActionsView: () => void
): void {
	const navigation = useAppNavigation();
	const headerLeft = useHeaderLeft(!!tmid);

	useLayoutEffect(() => {
		const roomTitle = getRoomTitle(room);
		const title = tmid ? (name ?? '') : roomTitle;
		navigation.setOptions({
			title,
			headerLeft,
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
			)
		});
	}, [navigation, headerLeft, room, tmid, name, roomUserId, goRoomActionsView]);
}

/** For the empty pane beside the rooms list. */
export function useEmptyHeader(): void {
	const navigation = useAppNavigation();
	const { fontScale } = useWindowMetrics();
	useLayoutEffect(() => {
		navigation.setOptions({ headerLeft: () => <View style={{ height: HEIGHT * fontScale }} />, headerTitle: '' });
	}, [navigation, fontScale]);
}

/** Beside the rooms list only a thread has something to go back to. */
function useHeaderLeft(isThread: boolean) {
	const isMasterDetail = useMasterDetail();
	return isMasterDetail && !isThread ? emptySlot : undefined;
}

const emptySlot = () => null;
