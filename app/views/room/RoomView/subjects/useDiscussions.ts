/*
 * Opens another room by its id, for a pressed discussion and for jumps to messages elsewhere. The
 * room is looked up first, and the screen changes just if the user is still here and the jump
 * hasn't been called off.
 */
import { tellFailure } from '@/helpers/alerts';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { useOpenOnce } from '@/lib/waits/useOpenOnce';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { getRoomInfo } from '@/services/messages/lookups';
import { goRoom } from '@/services/rooms/goRoom';
import type { RoomHandlers } from './RoomHandlers';

/** The way to another room. It answers whether there is such a room for the user. */
export function useNavToRoom() {
	const navigation = useAppNavigation();
	return async function navToRoom(
		roomId: string,
		jump?: { readonly jumpToMessageId: string; readonly signal: AbortSignal }
	): Promise<boolean> {
		const item = await getRoomInfo(roomId, connectedWorkspace());
		// The user may have gone elsewhere meanwhile.
		if (item && navigation.isFocused() && !jump?.signal.aborted) {
			await goRoom({ item, jumpToMessageId: jump?.jumpToMessageId });
		}
		// Tells whether the room was found, not whether it was opened: it is also true when the
		// user had left. A jump ends itself on false.
		return !!item;
	};
}

export function useDiscussions(): RoomHandlers {
	const navToRoom = useNavToRoom();
	// Errors of the lookup and of the opening both arrive here; a room that isn't found raises
	// none.
	const onDiscussionPress = useOpenOnce((discussionId: string) =>
		coverWhenLate(navToRoom(discussionId)).catch(tellFailure)
	);
	return { onDiscussionPress };
}
