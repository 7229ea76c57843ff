import { NavigationBar } from 'expo-navigation-bar';
import { setBackgroundColorAsync } from 'expo-system-ui';

/** The style names the buttons of the system's navigation bar: dark ones on a light background. */
export function setNavigationBarStyle(style: 'dark-content' | 'light-content'): void {
	NavigationBar.setStyle(style === 'dark-content' ? 'dark' : 'light');
}

export function setRootBackgroundColor(color: string): Promise<void> {
	return setBackgroundColorAsync(color);
}
