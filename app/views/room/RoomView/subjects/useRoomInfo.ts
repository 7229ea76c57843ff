/*
 * Hands out two functions that log an event and then open a screen: the room's actions, or the
 * info of the target that the caller names.
 */
import type { RoomInfoTarget } from '@/containers/markdown/MarkdownContext';
import { useMasterDetail } from '@/helpers/masterDetail';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import { events, logEvent } from '@/lib/log';
import { SubscriptionType } from '@/store/enums';
import type { OmnichannelPermissions } from '@/views/roomInfo/params';
import type { Room } from '../useRoom';

/** The ways to all that is known of the room and of its people. */
export function useRoomInfo(room: Room, joined: boolean, omnichannelPermissions: OmnichannelPermissions) {
	const isMasterDetail = useMasterDetail();
	const openActions = useOpenScreen('RoomActionsView');
	const openInfo = useOpenScreen('RoomInfoView');
	const { rid, t = '' } = room;

	return {
		goRoomActionsView() {
			logEvent(events.ROOM_GO_RA);
			// Without an opener nothing opens, though the event is logged by then.
			openActions?.({ rid, t, room, joined, omnichannelPermissions });
		},
		navToRoomInfo(target: RoomInfoTarget) {
			logEvent(target.t === SubscriptionType.DIRECT ? events.ROOM_GO_USER_INFO : events.ROOM_GO_ROOM_INFO);
			// The target is spread first, so its own fields can't replace fromRid and
			// showCloseModal.
			openInfo?.({ ...target, fromRid: rid, showCloseModal: isMasterDetail });
		}
	};
}
