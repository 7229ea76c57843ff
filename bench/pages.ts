/** The pages that are measured: the client, and beside it the bare page, which shares the client's stored data. */
import { cpSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { type Browser, type BrowserContext, chromium, type Page } from '@playwright/test';
import { requireChromium } from '../scripts/chromium';
import { projectFolder, runBundler } from '../scripts/project';
import { serveWeb } from '../scripts/serve-web';
import type { Bare } from './bare';

const folder = resolve(projectFolder, 'dist/bench');
const bareDocument = `<!doctype html>
<style>
	html, body, #root { height: 100%; margin: 0 }
	#root { display: flex }
</style>
<div id="root"></div>
<script src="/bare.js"></script>`;

export interface Lab {
	/** A browser profile of its own, without any data, of somebody who reads English unless told otherwise. */
	newProfile(language?: string): Promise<BrowserContext>;
	openClient(profile: BrowserContext): Promise<Page>;
	openBare(profile: BrowserContext): Promise<Page>;
	close(): Promise<void>;
}

/** Takes a copy of the built client, so that a build during the run changes nothing. */
export async function openLab(client: string): Promise<Lab> {
	rmSync(folder, { recursive: true, force: true });
	mkdirSync(folder, { recursive: true });
	cpSync(client, folder, { recursive: true });
	writeFileSync(resolve(folder, 'bare.html'), bareDocument);
	const entry = ['--entry-file', 'bench/bare/index.tsx', '--bundle-output', resolve(folder, 'bare.js')];
	await runBundler(['export:embed', '--platform', 'web', '--dev', 'false', ...entry]);

	const server = await serveWeb(0, folder);
	const browser: Browser = await chromium.launch({
		executablePath: await requireChromium(),
		args: [
			'--disable-background-networking',
			'--disable-component-update',
			'--disable-sync',
			'--use-fake-device-for-media-stream',
			'--use-fake-ui-for-media-stream'
		]
	});
	const open = async (profile: BrowserContext, path: string) => {
		const page = await profile.newPage();
		await page.goto(`${server.url}${path}`);
		return page;
	};
	return {
		async newProfile(locale = 'en') {
			const profile = await browser.newContext({ locale, viewport: { width: 390, height: 844 }, hasTouch: true });
			await profile.addInitScript(() => Object.assign(globalThis, { RUNNING_E2E_TESTS: 'true' }));
			return profile;
		},
		openClient: profile => open(profile, '/'),
		async openBare(profile) {
			const page = await open(profile, '/bare.html');
			await page.waitForFunction('globalThis.appForTests?.offered.bare');
			return page;
		},
		async close() {
			await browser.close();
			await server.close();
		}
	};
}

/** Runs a function in the bare page. */
export function inBare<Result, Argument>(
	page: Page,
	act: (bare: Bare, argument: Argument) => Result,
	argument: Argument
): Promise<Awaited<Result>> {
	// A function can't be sent to the page, but its source can.
	return page.evaluate(`(${act.toString()})(globalThis.appForTests.offered.bare, ${JSON.stringify(argument)})`);
}

/** A page saves its databases when it is left, and the next one finds everything. */
export async function leave(page: Page): Promise<void> {
	await page.goto('about:blank');
	await page.close();
}
