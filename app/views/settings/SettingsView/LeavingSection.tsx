import * as List from '@/containers/List';
import { showConfirmationAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { startAfresh } from '@/services/session/clearCache';
import { logout } from '@/store/actions/login';
import { store } from '@/store/holder';
import { useTheme } from '@/theme/ThemeContext';

export function LeavingSection() {
	const { colors } = useTheme();
	const color = colors.fontDanger;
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
	const { server, version } = store.getState().server;
	showConfirmationAlert({
		message: i18n.t('This_will_clear_all_your_offline_data'),
		confirmationText: i18n.t('Clear'),
		onPress: () => void startAfresh({ server, version })
	});
}

function askToLogOut(): void {
	logEvent(events.SE_LOG_OUT);
	showConfirmationAlert({
		message: i18n.t('You_will_be_logged_out_of_this_application'),
		confirmationText: i18n.t('Logout'),
		onPress: () => store.dispatch(logout())
	});
}
