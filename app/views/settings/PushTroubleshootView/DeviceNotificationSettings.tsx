/*
 * Shows whether the device allows notifications and offers a way to allow them. The dot, the row's
 * text and whether it can be pressed all follow one flag in the store. A press doesn't set that
 * flag: after a granted request it dispatches the action that the screen also dispatches on focus.
 */
import * as List from '@/containers/List';
import { howToAllow } from '@/helpers/howToAllow';
import i18n from '@/i18n';
import log from '@/lib/log';
import { openAppSettings } from '@/platform/appSettings';
import { askForNotifications } from '@/platform/push';
import { alert } from '@/platform/window/alert';
import { initTroubleshootingNotification } from '@/store/actions/troubleshootingNotification';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { CustomListSection } from './CustomListSection';

/** Whether the system lets the app notify at all. */
export function DeviceNotificationSettings() {
	const { colors } = useTheme();
	const isAllowed = useAppSelector(state => state.troubleshootingNotification.deviceNotificationEnabled);
	return (
		<CustomListSection
			title='Device_notification_settings'
			statusColor={isAllowed ? colors.userPresenceOnline : colors.userPresenceBusy}
		>
			<List.Separator />
			<List.Item
				title={isAllowed ? 'No_further_action_is_needed' : 'Allow_push_notifications_for_corvane_chat'}
				disabled={isAllowed}
				onPress={() => void allow().catch(log)}
				testID='push-troubleshoot-view-allow-push-notifications'
			/>
			<List.Separator />
		</CustomListSection>
	);
}

/** A browser opens its settings for nobody, but asks its user, unless they have refused before. */
async function allow(): Promise<void> {
	// Where app settings can be opened, the question is skipped and the alert below leads there.
	// Elsewhere the user is asked, and a refusal falls through to the same alert.
	if (!openAppSettings && (await askForNotifications())) {
		store.dispatch(initTroubleshootingNotification());
		return;
	}
	// Without openAppSettings the OK button has no action of its own.
	alert(
		i18n.t('Device_notifications_alert_title'),
		howToAllow('Device_notifications_alert_description'),
		[{ text: 'OK', onPress: openAppSettings }],
		{ cancelable: true }
	);
}
