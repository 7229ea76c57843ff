/*
 * Draws the sections of display options from a table and turns a press on a row into a change of
 * the sort preferences. A row reads the preferences from the store and asks its option whether it
 * is on; on a press it asks the option for the change, which goes to the store and to
 * saveSortPreference. No row keeps state of its own, so what it shows follows the store.
 */
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { Radio } from '@/containers/Radio';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { SwitchRow } from '@/containers/SwitchRow';
import i18n from '@/i18n';
import { logEvent } from '@/lib/log';
import { saveSortPreference } from '@/services/rooms/sortPreferences';
import { setPreference } from '@/store/actions/sortPreferences';
import { store } from '@/store/holder';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { type Option, sections } from './options';

/** How the rooms list looks, and what comes first in it. */
export function DisplayPrefsView() {
	useTitle(i18n.t('Display'));
	return (
		<SafeAreaContainer>
			<List.Container testID='display-view-list'>
				{sections.map(({ title, options }) => (
					<List.Section key={title} title={title}>
						<List.Separator />
						{options.map(option => (
							<OptionRow key={option.title} option={option} />
						))}
					</List.Section>
				))}
			</List.Container>
		</SafeAreaContainer>
	);
}

function OptionRow({ option }: { option: Option }) {
	const { title, icon, role, testID, switchTestID } = option;
	const preferences = useAppSelector(state => state.sortPreferences);
	const isOn = option.isOn(preferences);

	const press = () => {
		// Holds just the keys that change: with showAvatar true, a press on the avatar row gives {
		// showAvatar: false }.
		const change = option.press(preferences);
		logEvent(option.event);
		store.dispatch(setPreference(change));
		saveSortPreference(change);
	};
	const row = { title, testID, left: () => <List.Icon name={icon} /> };

	// A switch row returns here and so gets neither the accessibility props nor the separator
	// below.
	if (role === 'switch') return <SwitchRow {...row} value={isOn} onChange={press} switchTestID={switchTestID} />;
	return (
		<>
			<List.Item
				{...row}
				right={() => (role === 'radio' ? <Radio check={isOn} size={List.ICON_SIZE} /> : <Checkbox isOn={isOn} />)}
				additionalAccessibilityLabel={isOn}
				accessibilityRole={role}
				checked={isOn}
				onPress={press}
			/>
			<List.Separator />
		</>
	);
}

function Checkbox({ isOn }: { isOn: boolean }) {
	const { colors } = useTheme();
	return (
		<List.Icon
			name={isOn ? 'checkbox-checked' : 'checkbox-unchecked'}
			color={isOn ? colors.strokeHighlight : undefined}
		/>
	);
}
