import { NavigationContainer } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { navigationTheme } from '@/theme/navigationTheme';
import { useTheme } from '@/theme/ThemeContext';

/** The page's title stays what it is: it names a screen, and there is none. */
const documentTitle = { enabled: false };

/** For components that ask for the navigation. Without a screen around them it leads nowhere. */
export function InNavigation({ children }: { children: ReactNode }) {
	const { theme } = useTheme();
	return (
		<NavigationContainer
			theme={navigationTheme(theme)}
			direction={isLayoutRTL() ? 'rtl' : 'ltr'}
			documentTitle={documentTitle}
		>
			{children}
		</NavigationContainer>
	);
}
