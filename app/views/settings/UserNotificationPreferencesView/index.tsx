/*
 * Shows the notification settings in sections, around a load that is under way, done or failed.
 * While it runs there is just a spinner. After a failure the rows that need the workspace's answer
 * are left out, and a message with a button to load again stands above the rest. The pickers share
 * one `change` handler and read their values through `chosenValue`, so a choice made here shows
 * before the held one.
 */
import { StyleSheet, Text, View } from 'react-native';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import { useUserPreferences } from '@/database/useUserPreferences';
import i18n from '@/i18n';
import { NOTIFICATION_IN_APP_VIBRATION } from '@/lib/storageKeys';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ScreenRow } from '../ScreenRow';
import { ListPicker } from './ListPicker';
import { useNotificationPreferences } from './useNotificationPreferences';

/** How the workspace lets the user know of messages, in the app, by push and by e-mail. */
export function UserNotificationPreferencesView() {
	// `status` is 'loading', 'loaded' or 'failed'. `load` sets it back to 'loading', so a retry
	// replaces the whole list with the spinner until the answer is there.
	const { status, chosenValue, change, load } = useNotificationPreferences();
	// Vibration is read apart from the workspace's answer, which is why its switch needs no
	// `isLoaded` and still works after a failed load.
	const [vibrates, setVibrates] = useUserPreferences(NOTIFICATION_IN_APP_VIBRATION, true);
	useTitle(i18n.t('Notification_Preferences'));
	const isLoaded = status === 'loaded';
	return (
		<SafeAreaContainer testID='user-notification-preference-view'>
			{status === 'loading' ? (
				<VQActivityIndicator />
			) : (
				<List.Container>
					{!isLoaded && <Failure onRetry={load} />}
					<List.Section title='In_App_Notification'>
						<List.Separator />
						{isLoaded && (
							<ListPicker
								preference='desktopNotifications'
								value={chosenValue('desktopNotifications')}
								onChangeValue={change}
								testID='user-notification-preference-view-alert'
							/>
						)}
						<SwitchRow
							title='Notifications_vibrate_from_new_messages'
							value={vibrates}
							onChange={setVibrates}
							testID='user-notification-preference-view-in-app-vibration'
						/>
						<List.Info info='In_App_Alert_info' />
					</List.Section>
					<List.Section title='Push_Notifications'>
						<List.Separator />
						{isLoaded && (
							<ListPicker
								preference='pushNotifications'
								value={chosenValue('pushNotifications')}
								onChangeValue={change}
								testID='user-notification-preference-view-push-notification'
							/>
						)}
						<ScreenRow
							title='Troubleshooting'
							screen='PushTroubleshootView'
							testID='user-notification-preference-view-troubleshooting'
						/>
						<List.Info info='Push_Notifications_Alert_Info' />
					</List.Section>
					{isLoaded && (
						<List.Section title='Email'>
							<List.Separator />
							<ListPicker
								preference='emailNotificationMode'
								value={chosenValue('emailNotificationMode')}
								onChangeValue={change}
								testID='user-notification-preference-view-email-alert'
							/>
							<List.Info info='You_need_to_verifiy_your_email_address_to_get_notications' />
						</List.Section>
					)}
				</List.Container>
			)}
		</SafeAreaContainer>
	);
}

/** What can't be had isn't shown as if the user had chosen the usual. */
function Failure({ onRetry }: { onRetry: () => void }) {
	// The colour depends on the theme in use, so it is added at render and can't be part of the
	// static styles.
	const { colors } = useTheme();
	return (
		<View style={styles.failure}>
			<Text role='alert' style={[styles.text, { color: colors.fontDefault }]}>
				{i18n.t('Request_failed')}
			</Text>
			<Button title={i18n.t('Try_again')} onPress={onRetry} />
		</View>
	);
}

/**
 * The size and line height come after the spread shared styles, so they win over any that those
 * set.
 */
const styles = StyleSheet.create({
	failure: { padding: 16, gap: 16 },
	text: { ...sharedStyles.textRegular, ...sharedStyles.textAlignCenter, fontSize: 16, lineHeight: 22 }
});
