/*
 * Plays the system's color scheme by hand and takes one mounted hook from automatic to a fixed
 * theme and back, reading from the number of listeners whether it still follows the system.
 */
import { act, renderHook } from '@testing-library/react';
import UserPreferences from '@/database/userPreferences';
import { THEME_PREFERENCES_KEY } from '@/lib/storageKeys';
import { getColorScheme, onColorSchemeChange } from '@/platform/window/colorScheme';
import { useRootTheme } from './useRootTheme';

jest.mock('@/platform/window/colorScheme');

test('the theme follows the system from the start on, until the user settles on one', () => {
	const listeners = new Set<() => void>();
	jest.mocked(onColorSchemeChange).mockImplementation(listener => {
		listeners.add(listener);
		return () => listeners.delete(listener);
	});
	const changeSystemTo = (scheme: 'light' | 'dark') => {
		jest.mocked(getColorScheme).mockReturnValue(scheme);
		act(() => {
			for (const listener of listeners) listener();
		});
	};
	// Nobody listens yet, so this just sets the scheme that the first render will read.
	changeSystemTo('light');
	UserPreferences.setMap(THEME_PREFERENCES_KEY, { currentTheme: 'automatic', darkLevel: 'dark' });

	const { result, unmount } = renderHook(useRootTheme);
	changeSystemTo('dark');
	expect(result.current.theme).toBe('dark');

	act(() => result.current.setTheme({ darkLevel: 'black' }));
	// The system is still dark, so the new level shows at once; under a light system it makes no
	// difference.
	expect(result.current.theme).toBe('black');
	changeSystemTo('light');
	expect(result.current.theme).toBe('light');

	act(() => result.current.setTheme({ currentTheme: 'dark' }));
	// A fixed theme must drop its subscription, or system changes would go on waking the hook.
	expect(listeners.size).toBe(0);
	act(() => result.current.setTheme({ currentTheme: 'automatic' }));
	expect(listeners.size).toBe(1);
	unmount();
	expect(listeners.size).toBe(0);
});
