/*
 * Chooses what stands at the left of a room's header: a back button, or the room's picture where
 * the rooms list is visible beside it. The picture also leads to the room's actions.
 */
import Avatar from '@/containers/Avatar';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { HeaderBackButton } from '@/containers/Header/HeaderBackButton';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomAvatar, getRoomTitle } from '@/helpers/rooms';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import type { Room } from '../useRoom';

interface LeftButtonsProps {
	room: Room;
	tmid?: string;
	goRoomActionsView: () => void;
}

/** The way back. Beside the rooms list only a thread has one; a room shows its picture there. */
export function LeftButtons({ room, tmid, goRoomActionsView }: LeftButtonsProps) {
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	// A thread gets the back button in either layout. The picture takes its label from the room's
	// title, so it can be told by ear.
	if (!isMasterDetail || tmid) return <HeaderBackButton onPress={() => navigation.goBack()} />;
	return (
		<HeaderButton.Container left>
			<Avatar
				text={getRoomAvatar(room)}
				type={room.t}
				rid={room.rid}
				size={30}
				borderRadius={10}
				onPress={goRoomActionsView}
				accessibilityLabel={getRoomTitle(room)}
			/>
		</HeaderButton.Container>
	);
}
