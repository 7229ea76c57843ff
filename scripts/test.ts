/** Everything that has to hold before a change goes in, the quick checks first. */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildCatalogue, buildWeb } from './build-web';
import { requireChromium } from './chromium';
import { explainAndExit, run } from './project';

const flavours = ['--projects', 'jest.config.js', 'device/day.config.js', 'device/logic.config.js'];

async function test(): Promise<void> {
	// A fresh folder for each run keeps an earlier run's reports from being counted; it goes again
	// even when a check fails.
	const reports = mkdtempSync(join(tmpdir(), 'test-reports-'));
	const unitReport = join(reports, 'unit.json');
	const browserReport = join(reports, 'browser.json');
	try {
		// Comes first, so that a missing browser ends the run before the long checks, not after
		// them.
		const chromium = await requireChromium();
		await run('npm', ['run', '--silent', 'lint']);
		await run('npm', ['run', '--silent', 'types']);
		// In the browser's flavour and in the phone's, side by side.
		await run('npx', ['jest', ...flavours, '--forceExit', '--json', '--outputFile', unitReport], {
			FULL_TEST_RUN: 'true'
		});
		await Promise.all([buildWeb(), buildCatalogue()]);
		await run('npx', ['playwright', 'test'], {
			CHROMIUM_PATH: chromium,
			PLAYWRIGHT_JSON_OUTPUT_NAME: browserReport
		});
		// Reached only when each command before has ended with code 0, which is why the line below
		// can say "0 failed" outright.
		const unit = JSON.parse(readFileSync(unitReport, 'utf8')) as { numPassedTests: number };
		const browser = JSON.parse(readFileSync(browserReport, 'utf8')) as { stats: { expected: number; flaky: number } };
		// Flaky tests failed first and passed on a retry, so they count as passed: 200 unit, 48
		// expected and 2 flaky make 250.
		console.log(`\n${unit.numPassedTests + browser.stats.expected + browser.stats.flaky} passed, 0 failed`);
	} finally {
		rmSync(reports, { recursive: true, force: true });
	}
}

test().catch(explainAndExit);
