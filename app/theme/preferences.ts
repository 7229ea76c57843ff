/** The user's choice of theme, what it comes to on this device, and what it changes outside the screens. */
import * as v from 'valibot';
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import type { Checked } from '@/lib/schema';
import { THEME_PREFERENCES_KEY } from '@/lib/storageKeys';
import { setAlertColors } from '@/platform/window/alert';
import { getColorScheme, onColorSchemeChange } from '@/platform/window/colorScheme';
import { setNavigationBarStyle, setRootBackgroundColor } from '@/platform/window/windowStyle';
import { type ThemeName, themes } from './colors';

const themePreferences = v.object({
	currentTheme: v.optional(v.picklist(['automatic', 'light', 'dark'])),
	/** The theme to use whenever it is to be dark. */
	darkLevel: v.optional(v.picklist(['dark', 'black']))
});

export type ThemePreferences = Required<Checked<typeof themePreferences>>;

export interface ThemeState {
	theme: ThemeName;
	themePreferences: ThemePreferences;
}

/** The stored choice. What is missing or damaged in it is taken from the device. */
export function initialTheme(): ThemePreferences {
	const stored = UserPreferences.getMap(THEME_PREFERENCES_KEY, themePreferences);
	return { currentTheme: stored?.currentTheme ?? defaultTheme(), darkLevel: stored?.darkLevel ?? 'black' };
}

function defaultTheme(): 'light' | 'dark' {
	return getColorScheme() ?? 'light';
}

export function getTheme({ currentTheme, darkLevel }: ThemePreferences): ThemeName {
	const mode = currentTheme === 'automatic' ? defaultTheme() : currentTheme;
	return mode === 'dark' ? darkLevel : 'light';
}

export function newThemeState(state: ThemeState, changes: Partial<ThemePreferences>): ThemeState {
	const themePreferences = { ...state.themePreferences, ...changes };
	return { theme: getTheme(themePreferences), themePreferences };
}

/** In whatever the page or the device draws by itself, such as alerts. */
export function setNativeTheme(theme: ThemeName): void {
	try {
		setNavigationBarStyle(theme === 'light' ? 'dark-content' : 'light-content');
	} catch {
		// Some devices have no navigation bar to style.
	}
	const { surfaceNeutral, surfaceLight, fontTitlesLabels, fontDefault, fontInfo, fontDanger } = themes[theme];
	setRootBackgroundColor(surfaceNeutral).catch(log);
	setAlertColors({
		surface: surfaceLight,
		title: fontTitlesLabels,
		message: fontDefault,
		button: fontInfo,
		destructive: fontDanger
	});
}

let stopFollowingSystem: (() => void) | null = null;

/** Follows the system's colour scheme as long as the user leaves the choice to it. */
export function subscribeTheme(preferences: ThemePreferences, onSystemChange: () => void): void {
	if (preferences.currentTheme !== 'automatic') unsubscribeTheme();
	else stopFollowingSystem ??= onColorSchemeChange(() => onSystemChange());
	setNativeTheme(getTheme(preferences));
}

export function unsubscribeTheme(): void {
	stopFollowingSystem?.();
	stopFollowingSystem = null;
}
