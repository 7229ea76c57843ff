import { useCallStore } from '@/media-signaling/callStore';
import { goRoom } from '@/services/rooms/goRoom';
import { SubscriptionType } from '@/store/enums';

/** Opens the direct message with the other party; the call goes on. A telephone number has none. */
export async function navigateToCallRoom(isMasterDetail: boolean): Promise<void> {
	const { roomId: rid, contact, focused, toggleFocus } = useCallStore.getState();
	if (!rid || !contact.username) return;
	if (focused) toggleFocus();
	await goRoom({ item: { rid, name: contact.username, t: SubscriptionType.DIRECT }, isMasterDetail });
}
