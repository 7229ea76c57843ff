/*
 * Fetches a room's current data before going to it, since the listed row may be out of date. The
 * answer is dropped if the workspace has changed or the screen has lost focus by then. A failure
 * at any step, goRoom included, first has the caller refresh its list and then alerts the user.
 */
import { showErrorAlert, tellFailure } from '@/helpers/alerts';
import { getRoomTitle } from '@/helpers/rooms';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { coverWhenLate } from '@/lib/signals/loadingOverlay';
import { useOpenOnce } from '@/lib/waits/useOpenOnce';
import { getRoomInfo } from '@/server/calls/rooms';
import { useWorkspace } from '@/server/useWorkspace';
import { goRoom } from '@/services/rooms/goRoom';
import { toCallFailure } from '@/store/callFailure';
import type { ListedTeamRoom } from './useTeamRooms';

/** Opens a room as the workspace has it now: the user may not belong to it. */
export function useOpenRoom(onRefused: () => void): (room: ListedTeamRoom) => void {
	const workspace = useWorkspace();
	const navigation = useAppNavigation();

	async function open({ _id }: ListedTeamRoom): Promise<void> {
		logEvent(events.TC_GO_ROOM);
		try {
			const reply = await coverWhenLate(getRoomInfo(_id, workspace));
			const { room } = reply;
			// The user may have gone elsewhere meanwhile.
			if (!workspace.isCurrent() || !navigation.isFocused()) return;
			// Thrown with the reply as its data, so that the catch below finds an error code in it
			// just as in a failed call.
			if (!room) throw { data: reply };
			const { t, teamId, joinCodeRequired } = room;
			const item = { rid: _id, name: getRoomTitle(room), t, teamId: teamId ?? undefined, joinCodeRequired };
			await goRoom({ item });
		} catch (error) {
			onRefused();
			if (toCallFailure(error).data?.error === 'not-allowed') {
				log(error);
				showErrorAlert(i18n.t('error-not-allowed'));
			} else tellFailure(error);
		}
	}

	return useOpenOnce(open);
}
