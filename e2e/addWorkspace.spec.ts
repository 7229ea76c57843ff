import { expect, test } from './fixtures';

test('an address leads to the workspace that lives there, and on to its login', async ({ client: page, workspace }) => {
	const field = page.getByTestId('new-server-view-input');
	await field.fill(`localhost:${workspace.port}`);
	await field.press('Enter');

	const screen = page.getByTestId('workspace-view');
	await expect(screen.getByText('Demo workspace')).toBeVisible();
	await expect(screen.getByText(workspace.url)).toBeVisible();
	const icon = screen.locator('img').first();
	await expect(icon).toHaveAttribute('src', `${workspace.url}/assets/favicon.svg`);
	await expect.poll(() => icon.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);

	await page.getByTestId('workspace-view-login').click();
	await expect(page.getByTestId('login-view')).toBeVisible();
});

test('an address that leads nowhere says why, and stays in the field', async ({ client: page, workspace, baseURL }) => {
	await workspace.pause();
	const field = page.getByTestId('new-server-view-input');
	for (const [address, reason] of [
		['chat.example.com/some/where', 'Invalid URL'],
		[workspace.url, "The workspace can't be reached."],
		[baseURL ?? '', 'There is no workspace at this URL.']
	] as const) {
		await field.fill(address);
		await page.getByTestId('new-server-view-button').click();
		await expect(page.getByTestId('new-server-view').getByText(reason)).toBeVisible();
		await expect(field).toHaveValue(address);
	}

	await workspace.resume();
	await field.fill(workspace.url);
	await page.getByTestId('new-server-view-button').click();
	await expect(page.getByTestId('workspace-view')).toBeVisible();
});
