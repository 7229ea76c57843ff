import UserPreferences from '@/database/userPreferences';
import { ensureSecureProtocol } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { DEFAULT_BROWSER_KEY } from '@/lib/storageKeys';
import { openInAppBrowser } from '@/platform/inAppBrowser';
import { openUrl } from '@/platform/links';
import { type ThemeName, themes } from '@/theme/colors';

/**
 * Schemes that run a script in the app's own page or reach into files and apps of the device. Links come
 * from whoever writes a message.
 */
const REFUSED = /^(?:javascript|data|file|content|intent):/i;

/** Opens a link in the browser that the user has chosen. It never fails: at worst, nothing opens. */
export async function openLink(url: string, theme: ThemeName = 'light'): Promise<void> {
	// Browsers skip blanks and control characters when they read a scheme.
	// biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what is looked for.
	if (REFUSED.test(url.replace(/[\u0000-\u0020\u007f-\u00a0]/g, ''))) return;

	if (/^(?:tel|mailto):/.test(url)) {
		try {
			return await openUrl(url);
		} catch (error) {
			log(error);
		}
	}

	const target = ensureSecureProtocol(url);
	try {
		await openInChosenBrowser(target, theme);
	} catch {
		await openUrl(target).catch(() => undefined);
	}
}

async function openInChosenBrowser(target: string, theme: ThemeName): Promise<void> {
	const browser = UserPreferences.getString(DEFAULT_BROWSER_KEY)?.replace(':', '');
	if (browser === 'In_app') {
		const { surfaceNeutral, fontSecondaryInfo } = themes[theme];
		await openInAppBrowser(target, { toolbarColor: surfaceNeutral, controlsColor: fontSecondaryInfo });
	} else {
		await openUrl(addressFor(browser, target));
	}
}

function addressFor(browser: string | undefined, target: string): string {
	switch (browser) {
		case 'Chrome':
			return target.replace(/^[^:]*:/, scheme => (scheme === 'https:' ? 'googlechromes:' : 'googlechrome:'));
		case 'Firefox':
			return `firefox://open-url?url=${target}`;
		case 'Brave':
			return `brave://open-url?url=${target}`;
		default:
			return target;
	}
}
