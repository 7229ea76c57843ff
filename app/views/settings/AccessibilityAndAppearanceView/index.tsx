/*
 * Builds the settings screen from two rows that open further screens, three switches and a picker
 * for alerts. Each of the four settings lives under its own key in the user preferences, and its
 * control gets the value and the setter directly. A change therefore goes straight to the
 * preferences, with no save step and no state of the screen's own.
 */
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import { useUserPreferences } from '@/database/useUserPreferences';
import i18n from '@/i18n';
import {
	ALERT_DISPLAY_TYPE_PREFERENCES_KEY,
	AUTOPLAY_GIFS_PREFERENCES_KEY,
	ROOM_MENTIONS_PREFERENCES_KEY,
	USER_MENTIONS_PREFERENCES_KEY
} from '@/lib/storageKeys';
import { ScreenRow } from '../ScreenRow';
import { useDrawerHeader } from '../useDrawerHeader';
import { ListPicker } from './ListPicker';

/** What makes the app easier to read, on this device alone. */
export function AccessibilityAndAppearanceView() {
	// The second argument is the value for a user who hasn't chosen: GIFs play by themselves, and
	// mentions and rooms carry no symbol.
	const [autoplaysGifs, setAutoplaysGifs] = useUserPreferences(AUTOPLAY_GIFS_PREFERENCES_KEY, true);
	const [marksUsers, setMarksUsers] = useUserPreferences(USER_MENTIONS_PREFERENCES_KEY, false);
	const [marksRooms, setMarksRooms] = useUserPreferences(ROOM_MENTIONS_PREFERENCES_KEY, false);
	// The same value as the first option in ListPicker, which is the fallback there. If the two
	// differed, an unset preference and an unknown one would show different choices.
	const [alertDisplay, setAlertDisplay] = useUserPreferences(ALERT_DISPLAY_TYPE_PREFERENCES_KEY, 'TOAST');
	// The header takes finished text, so the title is translated here, while the rows below are
	// given message keys.
	useDrawerHeader({ title: i18n.t('Accessibility_and_Appearance'), drawerTestID: 'accessibility-view-drawer' });
	return (
		<SafeAreaContainer>
			<List.Container testID='accessibility-view-list'>
				<List.Section>
					<List.Separator />
					<ScreenRow title='Theme' icon='moon' screen='ThemeView' testID='accessibility-theme-button' />
					<ScreenRow title='Display' icon='sort' screen='DisplayPrefsView' testID='accessibility-display-button' />
				</List.Section>
				<List.Section>
					<List.Separator />
					<SwitchRow
						title='Autoplay_gifs'
						value={autoplaysGifs}
						onChange={setAutoplaysGifs}
						additionalAccessibilityLabelCheck
						testID='accessibility-autoplay-gifs-switch'
					/>
					<SwitchRow
						title='Mentions_With_@_Symbol'
						value={marksUsers}
						onChange={setMarksUsers}
						additionalAccessibilityLabelCheck
						testID='accessibility-mentions-with-at-symbol-switch'
					/>
					<SwitchRow
						title='Rooms_With_#_Symbol'
						value={marksRooms}
						onChange={setMarksRooms}
						additionalAccessibilityLabelCheck
						testID='accessibility-rooms-with-hashtag-symbol-switch'
					/>
				</List.Section>
				<List.Section>
					<List.Separator />
					<ListPicker
						title={i18n.t('A11y_appearance_show_alerts_as')}
						value={alertDisplay}
						onChangeValue={setAlertDisplay}
					/>
					<List.Separator />
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}
