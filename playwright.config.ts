import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium';

export default defineConfig({
	testDir: 'e2e',
	globalSetup: './e2e/serveClient.ts',
	outputDir: 'dist/browser-tests',
	fullyParallel: true,
	forbidOnly: Boolean(process.env.CI),
	workers: process.env.CI ? 4 : '50%',
	// A busy machine, not a broken client. The list names a test that needed its second chance.
	retries: 1,
	timeout: 120_000,
	expect: { timeout: 10_000 },
	reporter: [['list'], ...(process.env.PLAYWRIGHT_JSON_OUTPUT_NAME ? [['json'] as const] : [])],
	use: {
		launchOptions: {
			executablePath: findChromium() ?? undefined,
			// Without them Chromium calls home at every start.
			args: [
				'--disable-quic',
				'--disable-background-networking',
				'--disable-component-update',
				'--disable-sync',
				// A camera and a microphone for machines that have none.
				'--use-fake-device-for-media-stream',
				'--use-fake-ui-for-media-stream'
			]
		},
		screenshot: 'only-on-failure',
		// Tracing doubles the work of a test, so only the second chance of a failed one is traced.
		trace: 'on-first-retry'
	},
	projects: [
		{ name: 'phone', use: { viewport: { width: 390, height: 844 }, hasTouch: true } },
		{ name: 'tablet', use: { viewport: { width: 1180, height: 820 }, hasTouch: true } }
	]
});
