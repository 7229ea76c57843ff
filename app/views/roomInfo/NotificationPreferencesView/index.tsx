/*
 * Lays out the notification preferences of one room as switches and choice rows. All of them share
 * the object from usePreferences, which is spread into each row and gives the functions that read
 * a preference and change it. A row only names its preference and passes on what the user does, so
 * saving and putting back are not its concern. Some rows depend on the room, the server's version
 * or a screen that can be opened.
 */
import { ChoiceRow } from '@/containers/ChoiceRow';
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import i18n, { type MessageKey } from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { Sdk } from '@/server/service';
import { useStoredRoom } from '../useStoredRoom';
import { choicesOf, type ListPreference, type SwitchPreference } from './options';
import { type Preferences, usePreferences } from './usePreferences';

/** What one room tells the user, and how. */
export function NotificationPreferencesView() {
	const { params } = useAppRoute<'NotificationPrefView'>();
	// The stored room is preferred, because it follows changes made while the screen is open. The
	// one from the route's parameters serves while none is stored.
	const room = useStoredRoom(params.rid) ?? params.room;
	const preferences = usePreferences(room);
	// Can be missing. Then the troubleshooting row is left out together with its separator, so
	// that no double line remains.
	const openTroubleshooting = useOpenScreen('PushTroubleshootView');
	useTitle(i18n.t('Notification_Preferences'));

	// The badge switch needs both a room that hides its unread status and a server of at least
	// 4.8.0. It looks at the room itself, not at isOn, so it follows the room's data and not the
	// position of the switch above it.
	return (
		<SafeAreaContainer testID='notification-preference-view'>
			<List.Container testID='notification-preference-view-list'>
				<PreferenceSwitch
					{...preferences}
					preference='disableNotifications'
					title='Receive_Notification'
					info={i18n.t('Receive_notifications_from', { name: room.name })}
					testID='notification-preference-view-receive-notification'
				/>
				<PreferenceSwitch
					{...preferences}
					preference='muteGroupMentions'
					title='Receive_Group_Mentions'
					info={i18n.t('Receive_Group_Mentions_Info')}
					testID='notification-preference-view-group-mentions'
				/>
				<PreferenceSwitch
					{...preferences}
					preference='hideUnreadStatus'
					title='Mark_as_unread'
					info={i18n.t('Mark_as_unread_Info')}
					testID='notification-preference-view-mark-as-unread'
				/>
				{room.hideUnreadStatus && Sdk.isAtLeast('4.8.0') && (
					<PreferenceSwitch
						{...preferences}
						preference='hideMentionStatus'
						title='Show_badge_for_mentions'
						info={i18n.t('Show_badge_for_mentions_Info')}
						testID='notification-preference-view-badge-for-mentions'
					/>
				)}

				<List.Section title='In_App_And_Desktop'>
					<List.Separator />
					<PreferenceList
						{...preferences}
						preference='desktopNotifications'
						title='Alert'
						testID='notification-preference-view-alert'
					/>
					<PreferenceList
						{...preferences}
						preference='audioNotificationValue'
						title='Sound'
						testID='notification-preference-view-sound'
					/>
					<List.Info info='In_App_and_Desktop_Alert_info' />
				</List.Section>

				<List.Section title='Push_Notifications'>
					<List.Separator />
					<PreferenceList
						{...preferences}
						preference='mobilePushNotifications'
						title='Alert'
						testID='notification-preference-view-push-notification'
					/>
					{openTroubleshooting && (
						<>
							<List.Item
								title='Troubleshooting'
								onPress={() => openTroubleshooting()}
								showActionIndicator
								testID='notification-preference-view-troubleshooting'
							/>
							<List.Separator />
						</>
					)}
					<List.Info info='Push_Notifications_Alert_Info' />
				</List.Section>

				<List.Section title='Email'>
					<List.Separator />
					<PreferenceList
						{...preferences}
						preference='emailNotifications'
						title='Alert'
						testID='notification-preference-view-email-alert'
					/>
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}

/**
 * Takes in all of Preferences, so that the whole object can be spread into a row, though a switch
 * uses only isOn and toggle of it.
 */
interface PreferenceSwitchProps extends Preferences {
	preference: SwitchPreference;
	/**
	 * A message key, unlike info, which the caller translates because one of the texts has the
	 * room's name filled in.
	 */
	title: MessageKey;
	/** Comes translated. */
	info: string;
	/**
	 * Marks the row; the switch inside it is marked with the name of the preference.
	 */
	testID: string;
}

/**
 * The value is on or off in the sense of the title, even where the preference is named the other
 * way round. Turning off Receive_Notification calls toggle('disableNotifications', false), and
 * what is saved is '1'. The reversal belongs to isOn and toggle, so do not negate anything here.
 */
function PreferenceSwitch({ preference, title, info, testID, isOn, toggle }: PreferenceSwitchProps) {
	return (
		<List.Section>
			<List.Separator />
			<SwitchRow
				title={title}
				value={isOn(preference)}
				onChange={next => toggle(preference, next)}
				switchTestID={preference}
				testID={testID}
			/>
			<List.Info info={info} translateInfo={false} />
		</List.Section>
	);
}

interface PreferenceListProps extends Preferences {
	/**
	 * A type apart from SwitchPreference, so that a list cannot be given a preference that is only
	 * on or off.
	 */
	preference: ListPreference;
	title: MessageKey;
	testID: string;
}

/**
 * Brings the separator below itself but none above. The section therefore puts one before its
 * first row, and rows that follow each other share a single line.
 */
const PreferenceList = ({ preference, title, testID, chosenValue, choose }: PreferenceListProps) => (
	<>
		<ChoiceRow
			title={title}
			choices={choicesOf(preference)}
			value={chosenValue(preference)}
			onChange={value => choose(preference, value)}
			testID={testID}
		/>
		<List.Separator />
	</>
);
