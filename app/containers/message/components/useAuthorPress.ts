import { useMessageUser, useNavToRoomInfo } from '@/containers/room/roomStore';
import { SubscriptionType } from '@/store/enums';
import { useMessageField } from '../messageStore';

/** Opens what is known of the author, where the list leads there. */
export function useAuthorPress(): (() => void) | undefined {
	const navToRoomInfo = useNavToRoomInfo();
	const userId = useMessageUser()?.id;
	const authorId = useMessageField(({ u }) => u?._id ?? '');
	return (
		navToRoomInfo && (() => navToRoomInfo({ t: SubscriptionType.DIRECT, rid: authorId, itsMe: authorId === userId }))
	);
}
