import UserPreferences from '@/database/userPreferences';
import { THEME_PREFERENCES_KEY } from '@/lib/storageKeys';
import {
	getTheme,
	initialTheme,
	newThemeState,
	subscribeTheme,
	type ThemePreferences,
	unsubscribeTheme
} from './preferences';

const system = {
	isDark: false,
	listeners: new Set<() => void>(),
	// The flag changes first, so that a listener asking for the scheme already gets the new one.
	turn(dark: boolean) {
		system.isDark = dark;
		for (const listener of system.listeners) listener();
	}
};

beforeAll(() => {
	// Each call takes the scheme of that moment; an object handed out earlier keeps its old value.
	window.matchMedia = () =>
		({
			matches: system.isDark,
			addEventListener: (_: string, listener: () => void) => system.listeners.add(listener),
			removeEventListener: (_: string, listener: () => void) => system.listeners.delete(listener)
		}) as unknown as MediaQueryList;
});

beforeEach(() => {
	// The subscription is held in a variable of the module. Left in place, it would keep the next
	// test from adding a listener.
	unsubscribeTheme();
	system.isDark = false;
	UserPreferences.removeItem(THEME_PREFERENCES_KEY);
});

test.each([
	['light', 'black', true, 'light'],
	['dark', 'dark', false, 'dark'],
	['dark', 'black', false, 'black'],
	['automatic', 'dark', true, 'dark'],
	['automatic', 'black', true, 'black'],
	['automatic', 'black', false, 'light']
] as const)('"%s" with dark level "%s", system dark: %s, gives "%s"', (currentTheme, darkLevel, systemDark, theme) => {
	system.isDark = systemDark;
	UserPreferences.setMap(THEME_PREFERENCES_KEY, { currentTheme, darkLevel });
	expect(getTheme(initialTheme())).toBe(theme);
});

// The damaged cases must neither throw nor let a part through: "blue" and 7 both give way to the
// defaults.
test.each([
	['nothing', undefined],
	['an empty record', '{}'],
	['no record', '{"currentTheme"'],
	['unknown values', '{"currentTheme":"blue","darkLevel":7}'],
	['a list', '[1]'],
	['a text', '"dark"']
])('%s stored: the theme is the system’s at this moment', (_, stored) => {
	// Undefined writes nothing, so the first case meets a missing key.
	if (stored) UserPreferences.setString(THEME_PREFERENCES_KEY, stored);
	expect(getTheme(initialTheme())).toBe('light');
	system.isDark = true;
	// The result isn't remembered: the second call sees the system's change. It gives "dark" and
	// not "automatic", so a user without a stored choice gets a fixed one.
	expect(initialTheme()).toEqual({ currentTheme: 'dark', darkLevel: 'black' });
});

test('follows the system with one listener, and only while the choice is "automatic"', () => {
	const automatic: ThemePreferences = { currentTheme: 'automatic', darkLevel: 'black' };
	let state = { theme: getTheme(automatic), themePreferences: automatic };
	const setTheme = (changes: Partial<ThemePreferences> = {}) => {
		state = newThemeState(state, changes);
		// Hands itself over as the listener. The system's change calls it without arguments, so
		// the preferences stay and only the theme is worked out anew.
		subscribeTheme(state.themePreferences, setTheme);
	};

	setTheme();
	setTheme({ darkLevel: 'dark' });
	expect(system.listeners.size).toBe(1);
	system.turn(true);
	expect(state).toEqual({ theme: 'dark', themePreferences: { currentTheme: 'automatic', darkLevel: 'dark' } });
	// This is dark's surfaceNeutral, #2D3039, as the browser writes it.
	expect(document.documentElement.style.backgroundColor).toBe('rgb(45, 48, 57)');

	setTheme({ currentTheme: 'light' });
	expect(system.listeners.size).toBe(0);
	expect(document.documentElement.style.colorScheme).toBe('light');
});
