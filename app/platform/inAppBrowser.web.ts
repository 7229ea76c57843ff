/** The app already runs in a browser, so a link opens beside it. */
import { openUrl } from './links';

interface InAppBrowserColors {
	toolbarColor: string;
	controlsColor: string;
}

export function openInAppBrowser(url: string, _colors: InAppBrowserColors): Promise<void> {
	return openUrl(url);
}
