import { type ReactNode, useMemo } from 'react';
import { type ThemeName, themes } from '@/theme/colors';
import { ThemeContext } from '@/theme/ThemeContext';

/** Draws its content in one theme, whatever the theme around it. */
export function InTheme({ theme, children }: { theme: ThemeName; children: ReactNode }) {
	const value = useMemo(() => ({ theme, colors: themes[theme] }), [theme]);
	return <ThemeContext.Provider value={value}>{children}</ThemeContext.Provider>;
}

const ALL: ThemeName[] = ['light', 'dark', 'black'];

/** Draws the same content once for each theme. */
export const InAllThemes = ({ children }: { children: ReactNode }) =>
	ALL.map(theme => (
		<InTheme key={theme} theme={theme}>
			{children}
		</InTheme>
	));
