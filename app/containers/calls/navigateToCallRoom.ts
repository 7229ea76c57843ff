import { useCallStore } from '@/media-signaling/callStore';
import { goRoom } from '@/services/rooms/goRoom';
import { RootEnum, SubscriptionType } from '@/store/enums';
import { useAppSelector } from '@/store/useAppSelector';

/** Not while the user adds another workspace or shares something: no room can open then. */
export function useHasCallRoom(): boolean {
	const isInside = useAppSelector(({ app }) => app.root === RootEnum.ROOT_INSIDE);
	return useCallStore(({ roomId }) => !!roomId) && isInside;
}

/** Opens the direct message with the other party; the call goes on. A telephone number has none. */
export async function navigateToCallRoom(): Promise<void> {
	const { roomId: rid, contact, focused, toggleFocus } = useCallStore.getState();
	if (!rid || !contact.username) return;
	if (focused) toggleFocus();
	await goRoom({ item: { rid, name: contact.username, t: SubscriptionType.DIRECT } });
}
