import { type ComponentType, createContext, memo, type ReactNode, useContext, useMemo } from 'react';
import { componentStatics } from '@/lib/componentStatics';
import { type ThemeColors, type ThemeName, themes } from './colors';
import type { ThemePreferences } from './preferences';

export interface ThemeContextValue {
	theme: ThemeName;
	colors: ThemeColors;
	/** Absent where no provider stands above, as in a preview of a single component. */
	themePreferences?: ThemePreferences;
	setTheme?: (changes?: Partial<ThemePreferences>) => void;
}

export const ThemeContext = createContext<ThemeContextValue>({ theme: 'light', colors: themes.light });

export const useTheme = (): ThemeContextValue => useContext(ThemeContext);

interface ThemeContextProviderProps extends Omit<ThemeContextValue, 'colors'> {
	children: ReactNode;
}

export function ThemeContextProvider({ theme, themePreferences, setTheme, children }: ThemeContextProviderProps) {
	const value = useMemo(
		() => ({ theme, colors: themes[theme], themePreferences, setTheme }),
		[theme, themePreferences, setTheme]
	);
	return <ThemeContext.Provider value={value}>{children}</ThemeContext.Provider>;
}

/** Hands the theme to a component as props, for class components. The component's own statics stay reachable. */
export function withTheme<Props extends object, Statics extends object>(Component: ComponentType<Props> & Statics) {
	const Plain: ComponentType<Props> = Component;
	const Themed = memo((props: Omit<Props, keyof ThemeContextValue>) => {
		const theme = useTheme();
		// Together the two parts make up all of the component's props; the compiler can't add them up.
		return <Plain {...(props as Props)} {...theme} />;
	});
	Themed.displayName = `withTheme(${Plain.displayName ?? Plain.name})`;
	return Object.assign(Themed, componentStatics(Component) as Omit<Statics, keyof typeof Themed | 'prototype'>);
}
