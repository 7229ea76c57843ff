import { tellFailure } from '@/helpers/alerts';
import { useMasterDetail } from '@/helpers/masterDetail';
import { getRoomTitle, getUidDirectMessage } from '@/helpers/rooms';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import { events, logEvent } from '@/lib/log';
import { NavigationService, useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { toggleBlockUser } from '@/server/calls/members';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { Sdk } from '@/server/service';
import { conversationWith } from '@/services/rooms/directMessages';
import { goRoom } from '@/services/rooms/goRoom';
import { handleIgnore } from '@/services/rooms/handleIgnore';
import { store } from '@/store/holder';
import type { Subject } from './useSubject';

export interface PersonActions {
	handleCreateDirectMessage(): void;
	handleIgnoreUser(): void;
	handleBlockUser(): void;
	/** Absent where the app has no screen for it. */
	handleReportUser?(): void;
}

/** What the user does to the person, or to the room, that the screen shows. */
export function usePersonActions(subject: Subject): PersonActions {
	const { room, isStored, roomFromRid, isDirect, user, userId } = subject;
	const navigation = useAppNavigation();
	const isMasterDetail = useMasterDetail();
	const openReport = useOpenScreen('ReportUserView');
	const { run } = useOneAtATime();
	/** What the user does to a person counts in the room in which they met. */
	const place = roomFromRid ?? room;

	async function message(): Promise<void> {
		// A conversation that is there needs nobody's leave.
		const target = isDirect && !isStored ? await conversationWith(user.username, connectedWorkspace()) : room;
		// The user may have gone elsewhere meanwhile.
		if (!target || !navigation.isFocused()) return;
		logEvent(events.RI_GO_ROOM_USER);
		if (target.rid === store.getState().room.subscribedRoom) {
			NavigationService.popToRoom(isMasterDetail);
			return;
		}
		const { rid } = target;
		const item = { rid, name: getRoomTitle(target), t: room.t, roomUserId: getUidDirectMessage(target) };
		await goRoom({ item });
	}

	async function block(): Promise<void> {
		if (!userId) return;
		logEvent(events.RI_TOGGLE_BLOCK_USER);
		// The room's row tells when it has happened.
		await toggleBlockUser(place.rid, userId, !place.blocker, Sdk).catch(tellFailure);
	}

	async function ignore(): Promise<void> {
		if (userId) await handleIgnore(userId, !place.ignored?.includes(userId), place.rid);
	}

	function report(): void {
		const { name, username } = user;
		if (userId && username) openReport?.({ name, userId, username });
	}

	return {
		handleCreateDirectMessage: () => void run(message),
		handleIgnoreUser: ignore,
		handleBlockUser: block,
		handleReportUser: openReport && report
	};
}
