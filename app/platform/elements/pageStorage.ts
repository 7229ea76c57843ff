import type { PageStorage } from './webViewTypes';

/**
 * The script that puts the entries there. It runs in whatever page the view comes to, also in one to which a link or a
 * login has led, and what it brings may be a secret.
 */
export function storageScript({ origin, entries }: PageStorage): string {
	return `if (location.origin === ${JSON.stringify(origin)}) {
	try {
		for (const [key, value] of ${JSON.stringify(Object.entries(entries))}) localStorage.setItem(key, value);
	} catch {}
}
true;`;
}

/**
 * The system asks the user once whether the app may use camera and microphone, and then lets every page of its web views.
 * With this script only those of one site find them.
 */
export const devicesScript = (site: string): string =>
	`if (location.origin !== ${JSON.stringify(site)}) Object.defineProperty(Navigator.prototype, 'mediaDevices', { value: undefined });
true;`;
