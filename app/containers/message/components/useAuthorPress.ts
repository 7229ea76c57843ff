import { useNavToRoomInfo } from '@/containers/room/roomStore';
import { SubscriptionType } from '@/store/enums';
import { useMessageStore } from '../messageStore';

/** Opens what is known of the author, where the list leads there. */
export function useAuthorPress(): (() => void) | undefined {
	const navToRoomInfo = useNavToRoomInfo();
	const { item, room } = useMessageStore();
	return (
		navToRoomInfo &&
		(() => {
			const rid = item.u?._id ?? '';
			navToRoomInfo({ t: SubscriptionType.DIRECT, rid, itsMe: rid === room.user?.id });
		})
	);
}
