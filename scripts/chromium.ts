import { accessSync, constants, existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { run } from './project';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

/** The Chromium that the browser tests drive: CHROMIUM_PATH, or the first one on the PATH. */
export function findChromium(): string | null {
	if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
	const folders: string[] = (process.env.PATH ?? '').split(delimiter);
	return names.flatMap(name => folders.map(folder => join(folder, name))).find(isExecutable) ?? null;
}

/** Installs Debian's package where Chromium is missing and this user may, else says what to install. */
export async function requireChromium(): Promise<string> {
	const found = findChromium();
	if (found) return found;
	if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
		console.log("Chromium is missing: installing Debian's package …");
		const quiet = { DEBIAN_FRONTEND: 'noninteractive' };
		await run('apt-get', ['update', '-qq'], quiet);
		await run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium'], quiet);
		const installed = findChromium();
		if (installed) return installed;
	}
	throw new Error(
		'The browser tests need Chromium. Install it (Debian: "apt-get install chromium"), or set CHROMIUM_PATH to its program.'
	);
}

function isExecutable(path: string): boolean {
	try {
		accessSync(path, constants.X_OK);
		return true;
	} catch {
		return false;
	}
}
