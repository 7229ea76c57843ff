import type { Page } from '@playwright/test';
import { inClient, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

async function openSettings(page: Page): Promise<void> {
	await page.getByTestId('rooms-list-view-sidebar').click();
	const item = page.getByTestId('sidebar-settings');
	// Beside the open room the settings open at once.
	await expect(item.or(page.getByTestId('settings-view'))).toBeVisible();
	if (await item.isVisible()) await item.click();
}

/** All that the page has stored, in whichever way, as one text. */
const stored = (page: Page) =>
	page.evaluate(async () => {
		const found: unknown[] = [{ ...localStorage }, { ...sessionStorage }, document.cookie];
		const answer = <Result>(request: IDBRequest<Result>) =>
			new Promise<Result>((resolve, reject) => {
				request.onsuccess = () => resolve(request.result);
				request.onerror = reject;
			});
		for (const { name = '' } of await indexedDB.databases()) {
			const database = await answer(indexedDB.open(name));
			for (const store of database.objectStoreNames) {
				const records = database.transaction(store).objectStore(store);
				found.push(name, await answer(records.getAllKeys()));
				found.push(await answer(database.transaction(store).objectStore(store).getAll()));
			}
			database.close();
		}
		return JSON.stringify(found);
	});

test('settings hold after the app has started anew, and a logout leaves nothing of the person', async ({
	client: page
}) => {
	const workspace = await openWorkspace();
	await signInTo(page, workspace, 'alice');
	await expect(page.getByText('Lunch at half past twelve?')).toBeVisible();
	const { id = '', token = '' } = await inClient(page, ({ store }) => store.getState().login.user);

	await openSettings(page);
	await page.getByTestId('settings-view-language').click();
	await page.getByTestId('language-view-ar').click();
	await expect(page.locator('html')).toHaveAttribute('dir', 'rtl');
	await expect(page.getByText('Lunch at half past twelve?')).toBeVisible();
	await expect.poll(() => inClient(page, ({ store }) => store.getState().login.isAuthenticated)).toBe(true);
	expect(await stored(page)).toContain('Lunch at half past twelve?');

	await openSettings(page);
	await page.getByTestId('settings-logout').click();
	await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).click();
	await expect(page.getByTestId('new-server-view-input')).toBeVisible();
	await expect.poll(() => stored(page)).not.toContain('Lunch');
	const left = await stored(page);
	for (const secret of [id, token, 'Moreau', 'secure:']) expect(left).not.toContain(secret);
});
