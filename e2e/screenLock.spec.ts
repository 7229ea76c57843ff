import type { Page } from '@playwright/test';
import { inClient, openLogin, placeOf, signIn } from './client';
import { expect, openWorkspace, test } from './fixtures';

const currentRoot = (page: Page) => inClient(page, ({ store }) => store.getState().app.root);

async function typePasscode(page: Page, passcode: string): Promise<void> {
	await page.keyboard.type(passcode);
	// The keypad shows the last dot for a moment before it reacts.
	await page.waitForTimeout(300);
}

test('a workspace can force a lock, which outlasts every reload and shows nothing behind it', async ({
	client: page
}) => {
	const workspace = await openWorkspace({
		settings: { Force_Screen_Lock: true, Force_Screen_Lock_After: 1 }
	});
	// The lock is known by the time that somebody has typed a password.
	await openLogin(page, workspace);
	await signIn(page, 'alice', 'alice-demo');

	await expect(page.getByText('Passcode required by admin')).toBeVisible();
	await typePasscode(page, '123456');
	await expect(page.getByText('Confirm your new passcode')).toBeVisible();
	await typePasscode(page, '123456');
	await expect.poll(() => currentRoot(page)).toBe('inside');

	await page.waitForTimeout(1500);
	// Without its server the app knows sooner that it has to lock than it has drawn anything.
	await workspace.pause();
	await page.reload();
	await expect(page.getByText('Enter your passcode')).toBeVisible();
	await workspace.resume();
	const text = await page.locator('body').innerText();
	expect(text.replace(/\W/g, '')).toBe('Enteryourpasscode1234567890');
	await page.keyboard.press('Escape');

	// On a phone on its side, and at 200 % zoom, each key can be read and pressed.
	const size = page.viewportSize() ?? { width: 390, height: 844 };
	for (const small of [
		{ width: 568, height: 320 },
		{ width: 195, height: 422 }
	]) {
		await page.setViewportSize(small);
		for (const digit of '1234567890') {
			const { x, width, height } = await placeOf(page.getByTestId(`passcode-button-${digit}`));
			expect(height).toBeGreaterThanOrEqual(44);
			expect(x).toBeGreaterThanOrEqual(0);
			expect(x + width).toBeLessThanOrEqual(small.width);
		}
	}
	for (const digit of '123456') await page.getByTestId(`passcode-button-${digit}`).click();
	await page.setViewportSize(size);
	await expect.poll(() => currentRoot(page)).toBe('inside');

	await page.waitForTimeout(1500);
	for (const wrongEntries of [5, 1]) {
		await page.reload();
		await expect(page.getByText('Enter your passcode')).toBeVisible();
		await page.waitForTimeout(300);
		for (let i = 0; i < wrongEntries; i++) await typePasscode(page, '000000');
	}
	await expect(page.getByText('App locked')).toBeVisible();
	await page.reload();
	await expect(page.getByText(/Try again in \d+ seconds/)).toBeVisible();
});
