import { useCallback, useEffect, useState } from 'react';
import { offerToTests } from '@/platform/testDoubles';
import {
	getTheme,
	initialTheme,
	newThemeState,
	subscribeTheme,
	type ThemePreferences,
	type ThemeState,
	unsubscribeTheme
} from '@/theme/preferences';

/** The theme of the whole app. Whoever changes it also stores it. */
export function useRootTheme() {
	const [state, setState] = useState(readTheme);

	const setTheme = useCallback((changes: Partial<ThemePreferences> = {}) => {
		setState(current => newThemeState(current, changes));
	}, []);

	useEffect(() => {
		subscribeTheme(state.themePreferences, () => setTheme());
		// The system may have changed between the choice and the subscription.
		if (getTheme(state.themePreferences) !== state.theme) setTheme();
	}, [state, setTheme]);

	useEffect(() => offerToTests('setTheme', setTheme), [setTheme]);
	useEffect(() => unsubscribeTheme, []);

	return { ...state, setTheme };
}

function readTheme(): ThemeState {
	const themePreferences = initialTheme();
	return { theme: getTheme(themePreferences), themePreferences };
}
