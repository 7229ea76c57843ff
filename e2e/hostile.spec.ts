import type { Page } from '@playwright/test';
import { startWorkspace, type Workspace } from '../workspace/startWorkspace';
import { signInTo } from './client';
import { expect, test } from './fixtures';

const MEGABYTE = 1_000_000;
/** The longest that the page may take for anything, in milliseconds, on a slow machine too. */
const LONGEST_PAUSE = 2000;

const lettersFrom = (first: number, count: number) =>
	Array.from({ length: count }, (_, index) => String.fromCodePoint(first + index));

const PIECES = {
	// Letters that the device may have to look for in all its fonts.
	flags: lettersFrom(0x1f1e6, 26).join(' '),
	accents: `a${lettersFrom(0x300, 80).join('')} `,
	'mixed scripts': lettersFrom(0x4e00, 5000).join(' word '),
	'nested marks': `${'*_~'.repeat(1000)}x${'~_*'.repeat(1000)} `,
	links: '[a](https://x.y/z) '
};

async function openGarden(page: Page): Promise<Workspace> {
	const workspace = await startWorkspace({ report: () => {}, rooms: [{ name: 'garden', members: ['alice', 'bob'] }] });
	await signInTo(page, workspace, 'alice');
	await page.getByTestId('rooms-list-view-item-garden').click();
	await expect.poll(() => workspace.traffic.named('stream-room-messages').length).toBeGreaterThan(0);
	return workspace;
}

test('a megabyte made to harm does not stop the page', async ({ client: page }) => {
	const workspace = await openGarden(page);
	const messages = page.getByTestId('room-view-messages');
	const pauses = await page.evaluateHandle(() => {
		const found: number[] = [];
		new PerformanceObserver(list => found.push(...list.getEntries().map(({ duration }) => duration))).observe({
			type: 'longtask'
		});
		return found;
	});
	await messages.hover();
	for (const [name, piece] of Object.entries(PIECES)) {
		const text = piece.repeat(MEGABYTE / piece.length);
		const { _id } = workspace.say('bob', 'garden', text, { alias: text, groupable: false });
		await expect(messages.locator(`[data-row="${_id}"]`)).toBeInViewport();
		for (let turn = 0; turn < 2; turn++) await page.mouse.wheel(0, -500);
		await page.waitForTimeout(300);
		await page.mouse.wheel(0, 1_000_000);
		expect(Math.max(0, ...(await pauses.evaluate(found => found.splice(0)))), name).toBeLessThan(LONGEST_PAUSE);
	}
	await workspace.close();
});

test('nothing that a message holds is run', async ({ client: page, context }) => {
	const workspace = await openGarden(page);
	const run = "document.title='run'";
	const faults: Error[] = [];
	page.on('pageerror', fault => faults.push(fault));
	workspace.say('bob', 'garden', `[script](javascript:${run}) <javascript:${run}|angles>`);
	workspace.say('bob', 'garden', `<img src=x onerror="${run}"> :constructor: @__proto__ #constructor :__proto__: end`);
	const messages = page.getByTestId('room-view-messages');
	await expect(messages.getByText('end')).toBeVisible();
	for (const name of ['script', 'angles']) await messages.getByText(name, { exact: true }).click();
	await page.waitForTimeout(300);
	expect(await page.title()).not.toBe('run');
	expect(context.pages()).toEqual([page]);
	expect(faults).toEqual([]);
	await workspace.close();
});
