import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { wrapperFor } from '@/lib/react/propsWrapper';
import { type ThemeColors, type ThemeName, themes } from './colors';
import type { ThemePreferences } from './preferences';

export interface ThemeContextValue {
	theme: ThemeName;
	colors: ThemeColors;
	/** In which the app speaks. All that is drawn asks for the theme, so a new language shows at once on every screen. */
	language?: string;
	/** Absent where no provider stands above, as in a preview of a single component. */
	themePreferences?: ThemePreferences;
	setTheme?: (changes?: Partial<ThemePreferences>) => void;
}

export const ThemeContext = createContext<ThemeContextValue>({ theme: 'light', colors: themes.light });

export const useTheme = (): ThemeContextValue => useContext(ThemeContext);

interface ThemeContextProviderProps extends Omit<ThemeContextValue, 'colors'> {
	children: ReactNode;
}

export function ThemeContextProvider({
	theme,
	language,
	themePreferences,
	setTheme,
	children
}: ThemeContextProviderProps) {
	const value = useMemo(
		() => ({ theme, colors: themes[theme], language, themePreferences, setTheme }),
		[theme, language, themePreferences, setTheme]
	);
	return <ThemeContext.Provider value={value}>{children}</ThemeContext.Provider>;
}

/** Hands the theme to a component as props, for class components. */
export const withTheme = wrapperFor('WithTheme', useTheme);
