import UserPreferences from '@/database/userPreferences';
import { NOTIFICATION_PRESENCE_CAP } from '@/lib/storageKeys';
import { setNotificationPresenceCap } from '@/store/actions/app';
import { store } from '@/store/holder';

/**
 * Tells the user when the workspace has stopped sending who is online. A notice that the user has seen is stored as
 * false, and doesn't come again until the workspace has sent presence once more.
 */
export function setPresenceCap(isBroadcastOff: boolean): void {
	if (!isBroadcastOff) {
		UserPreferences.removeItem(NOTIFICATION_PRESENCE_CAP);
		store.dispatch(setNotificationPresenceCap(false));
	} else if (UserPreferences.getBool(NOTIFICATION_PRESENCE_CAP) !== false) {
		UserPreferences.setBool(NOTIFICATION_PRESENCE_CAP, true);
		store.dispatch(setNotificationPresenceCap(true));
	}
}
