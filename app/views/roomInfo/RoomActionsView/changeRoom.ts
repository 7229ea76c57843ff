import { tellFailure } from '@/helpers/alerts';
import { events, logEvent } from '@/lib/log';
import { NavigationService, screenInFront } from '@/lib/navigation/navigationService';
import { withLoadingOverlay } from '@/lib/signals/loadingOverlay';
import { wasDone } from '@/server/calls/reply';

/** Makes something else of the room that is open, which is why the user then finds themselves before the list of rooms. */
export async function changeRoom(
	event: 'RA_CONVERT_TO_TEAM' | 'RA_CONVERT_TEAM_TO_CHANNEL' | 'RA_MOVE_TO_TEAM',
	change: () => Promise<unknown>,
	tell: (error: unknown) => void = tellFailure
): Promise<void> {
	logEvent(events[event]);
	const screen = screenInFront();
	try {
		if (wasDone(await withLoadingOverlay(change())) && screen.isFocused()) NavigationService.resetTo();
	} catch (error) {
		logEvent(events[`${event}_F`]);
		tell(error);
	}
}
