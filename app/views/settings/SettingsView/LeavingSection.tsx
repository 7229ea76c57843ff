/*
 * Offers the two ways to drop what the device holds: clearing the cache and logging out. Neither
 * happens at the press itself; both go through a question first, and logging out may make a detour
 * to the screen with the encryption password.
 */
import { useRef } from 'react';
import * as List from '@/containers/List';
import { showConfirmationAlert } from '@/helpers/alerts';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n from '@/i18n';
import { E2E_BANNER_TYPE } from '@/lib/e2eConstants';
import { events, logEvent } from '@/lib/log';
import { startAfresh } from '@/services/session/clearCache';
import { askBeforeLoss } from '@/services/session/unsentWork';
import { logout } from '@/store/actions/login';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';

export function LeavingSection() {
	const { colors } = useTheme();
	const color = colors.fontDanger;
	const askToLogOut = useLogout();
	return (
		<List.Section>
			<List.Separator />
			<List.Item
				title='Clear_cache'
				color={color}
				left={() => <List.Icon name='prune' color={color} />}
				onPress={askToClearCache}
				testID='settings-view-clear-cache'
			/>
			<List.Separator />
			<List.Item
				title='Logout'
				color={color}
				left={() => <List.Icon name='logout' color={color} />}
				onPress={askToLogOut}
				testID='settings-logout'
			/>
			<List.Separator />
		</List.Section>
	);
}

function askToClearCache(): void {
	logEvent(events.SE_CLEAR_LOCAL_SERVER_CACHE);
	// Taken from the store at the press, as this function stands outside the component and can't
	// use hooks. The same pair is handed on once the user confirms.
	const { server, version } = store.getState().server;
	showConfirmationAlert({
		message: i18n.t('This_will_clear_all_your_offline_data'),
		confirmationText: i18n.t('Clear'),
		onPress: () => void startAfresh({ server, version })
	});
}

/** With the session goes the only place where the password that this device has made can be read: it is shown before. */
function useLogout(): () => void {
	const showPassword = useOpenScreen('E2ESaveYourPasswordView', 'E2ESaveYourPasswordStackNavigator');
	const isUnsaved = useAppSelector(state => state.encryption.banner === E2E_BANNER_TYPE.SAVE_PASSWORD);
	// A ref, because it must outlast renders without causing one. It starts anew when the section
	// is mounted again.
	const hasBeenShown = useRef(false);
	return () => {
		logEvent(events.SE_LOG_OUT);
		// Only the first press leads to the password. The second goes on to the question even if
		// the banner still stands, so nobody is kept from logging out. Where the app has no such
		// screen, the first press asks right away.
		if (isUnsaved && showPassword && !hasBeenShown.current) {
			hasBeenShown.current = true;
			showPassword();
			return;
		}
		void askBeforeLoss(store.getState().server.server, {
			message: i18n.t('You_will_be_logged_out_of_this_application'),
			confirmationText: i18n.t('Logout'),
			onPress: () => store.dispatch(logout())
		});
	};
}
