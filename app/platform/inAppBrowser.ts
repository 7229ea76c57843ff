/*
 * Shows a link in the system's browser within the app, its bars in the caller's colours.
 */
import { openBrowserAsync } from 'expo-web-browser';

interface InAppBrowserColors {
	toolbarColor: string;
	controlsColor: string;
}

export async function openInAppBrowser(url: string, colors: InAppBrowserColors): Promise<void> {
	await openBrowserAsync(url, { ...colors, enableBarCollapsing: true, showTitle: true });
}
