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
