/*
 * Has the server end the user's other sessions once they confirm, and reports the outcome in a
 * toast. The button's handler doesn't wait for the request, so endOtherSessions catches and logs a
 * failure itself.
 */
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import log, { events, logEvent } from '@/lib/log';
import { showToast } from '@/lib/signals/toast';
import { carriedOut } from '@/server/calls/reply';
import * as users from '@/server/calls/users';
import { Sdk } from '@/server/service';

/** Ends the user's sessions on all other devices, if they are sure. This one goes on. */
export function logoutOtherLocations(): void {
	logEvent(events.PL_OTHER_LOCATIONS);
	showConfirmationAlert({
		message: i18n.t('You_will_be_logged_out_from_other_locations'),
		confirmationText: i18n.t('Logout'),
		onPress: () => void endOtherSessions()
	});
}

async function endOtherSessions(): Promise<void> {
	try {
		// A falsy answer shows no toast; the failure message comes only from a thrown error.
		if (await carriedOut(users.logoutOtherLocations(Sdk))) {
			showToast(i18n.t('Logged_out_of_other_clients_successfully'));
		}
	} catch (error) {
		log(error);
		logEvent(events.PL_OTHER_LOCATIONS_F);
		showToast(i18n.t('Logout_failed'));
	}
}
