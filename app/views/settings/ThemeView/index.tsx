/*
 * Lets the user pick the colour mode and the level of darkness, and remembers both on the device.
 * Each press passes through `change`, which merges the one picked field into the present
 * preferences, applies the result and then stores it. The selection shown is read from the theme
 * context, so the screen keeps no copy of its own.
 */
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import UserPreferences from '@/database/userPreferences';
import i18n from '@/i18n';
import { events, logEvent } from '@/lib/log';
import { THEME_PREFERENCES_KEY } from '@/lib/storageKeys';
import { supportSystemTheme } from '@/lib/supportSystemTheme';
import type { ThemePreferences } from '@/theme/preferences';
import { useTheme } from '@/theme/ThemeContext';
import { Choices } from '../Choices';

/**
 * Where the system theme isn't supported, the list is just Light and Dark.
 */
const modes = [
	...(supportSystemTheme() ? [{ title: 'Automatic', value: 'automatic' } as const] : []),
	{ title: 'Light', value: 'light' },
	{ title: 'Dark', value: 'dark' }
] as const;

const darkLevels = [
	{ title: 'Black', value: 'black' },
	{ title: 'Dark', value: 'dark' }
] as const;

export function ThemeView() {
	const { themePreferences, setTheme } = useTheme();
	useTitle(i18n.t('Theme'));

	const change = (changes: Partial<ThemePreferences>) => {
		if (!themePreferences || !setTheme) return;
		// The whole record is stored, not the change alone: picking 'dark' as the mode keeps a
		// `darkLevel` of 'black'.
		const preferences = { ...themePreferences, ...changes };
		setTheme(preferences);
		UserPreferences.setMap(THEME_PREFERENCES_KEY, preferences);
	};
	const chooseMode = (currentTheme: ThemePreferences['currentTheme']) => {
		// Pressing the mode that is already selected isn't logged as an event.
		if (currentTheme !== themePreferences?.currentTheme) {
			logEvent(events.THEME_SET_THEME_GROUP, { theme_group: currentTheme });
		}
		change({ currentTheme });
	};
	const chooseDarkLevel = (darkLevel: ThemePreferences['darkLevel']) => {
		if (darkLevel !== themePreferences?.darkLevel) {
			logEvent(events.THEME_SET_DARK_LEVEL, { dark_level: darkLevel });
		}
		change({ darkLevel });
	};

	return (
		<SafeAreaContainer testID='theme-view'>
			<List.Container>
				<List.Section title='Theme'>
					<Choices
						options={modes}
						selected={themePreferences?.currentTheme}
						onChoose={chooseMode}
						testID='theme-view'
					/>
				</List.Section>
				<List.Section title='Dark_level'>
					<Choices
						options={darkLevels}
						selected={themePreferences?.darkLevel}
						onChoose={chooseDarkLevel}
						testID='theme-view'
					/>
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}
