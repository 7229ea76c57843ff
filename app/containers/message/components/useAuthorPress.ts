import { useNavToRoomInfo } from '@/containers/room/roomStore';
import { SubscriptionType } from '@/store/enums';
import { useMessageStoreApi } from '../messageStore';

/** Opens what is known of the author, where the list leads there. */
export function useAuthorPress(): (() => void) | undefined {
	const navToRoomInfo = useNavToRoomInfo();
	const store = useMessageStoreApi();
	return (
		navToRoomInfo &&
		(() => {
			const { item, room } = store.getState();
			const rid = item.u?._id ?? '';
			navToRoomInfo({ t: SubscriptionType.DIRECT, rid, itsMe: rid === room.getState().user?.id });
		})
	);
}
