/*
 * Shows the account's preferences as the store holds them and sends each change through the savers
 * of one hook. The workspace's version decides which rows there are: below 5.0.0 the switch for
 * the message parser, from 5.0.0 on the choice for replies in threads, and from 6.10.0 on the
 * switch for ringing too. The notification settings have a screen of their own, reached from the
 * first row.
 */
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { events } from '@/lib/log';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { ScreenRow } from '../ScreenRow';
import { ListPicker } from './ListPicker';
import { useSavePreferences } from './useSavePreferences';

/** What the user has set for the whole account, on every device. */
export function UserPreferencesView() {
	const version = useAppSelector(state => state.server.version);
	const parsesEarly = useAppSelector(state => !!getUserSelector(state).enableMessageParserEarlyAdoption);
	// The store changes here once the workspace has taken a new value. Until then the picker shows
	// the choice from its own state.
	const sendsToChannel = useAppSelector(state => getUserSelector(state).alsoSendThreadToChannel);
	// Both levels may be missing before anything was set, so the switches below turn the values
	// into booleans and show an absent one as off.
	const preferences = useAppSelector(state => getUserSelector(state).settings?.preferences);
	// Call the hook once for the screen: its savers share the record of what the workspace has
	// accepted, which a refused switch is set back to.
	const { savePreference, saveMessageParser, saveSendToChannel } = useSavePreferences();
	// With '4.8.0' this is true and the parser switch shows; with '5.0.0' it is false and the
	// picker takes its place.
	const isOlder = compareServerVersion(version, 'lowerThan', '5.0.0');
	useTitle(i18n.t('Preferences'));
	return (
		<SafeAreaContainer testID='preferences-view'>
			<List.Container>
				<List.Section>
					<List.Separator />
					<ScreenRow
						title='Notifications'
						screen='UserNotificationPrefView'
						event={events.UP_GO_USER_NOTIFICATION_PREF}
						testID='preferences-view-notifications'
					/>
				</List.Section>
				{isOlder ? (
					<List.Section>
						<List.Separator />
						<SwitchRow
							title='Enable_Message_Parser'
							value={parsesEarly}
							onChange={saveMessageParser}
							testID='preferences-view-enable-message-parser'
						/>
					</List.Section>
				) : (
					<List.Section title='Also_send_thread_message_to_channel_behavior'>
						<List.Separator />
						<ListPicker
							value={sendsToChannel}
							title='Message_composer_Send_to_channel'
							onSave={saveSendToChannel}
							testID='preferences-view-send-to-channel'
						/>
						<List.Separator />
						<List.Info info='Accounts_Default_User_Preferences_alsoSendThreadToChannel_Description' />
					</List.Section>
				)}
				<List.Section>
					<List.Separator />
					<SwitchRow
						title='Convert_ASCII_to_emoji'
						value={!!preferences?.convertAsciiEmoji}
						onChange={value => savePreference('convertAsciiEmoji', value)}
						testID='preferences-view-convert-ascii-to-emoji'
					/>
					{compareServerVersion(version, 'greaterThanOrEqualTo', '6.10.0') && (
						<SwitchRow
							title='Enable_Mobile_Ringing'
							value={!!preferences?.enableMobileRinging}
							onChange={value => savePreference('enableMobileRinging', value)}
							testID='preferences-view-enable-mobile-ringing'
						/>
					)}
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}
