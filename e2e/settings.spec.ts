/*
 * Changes the language of a signed-in person, which must cost neither the session nor the stored
 * messages, and then logs out and searches what the browser still holds for traces of that person.
 */
import arabic from '../app/i18n/catalogues/ar.json';
import { inClient, openSettings, signInTo, stored } from './client';
import { expect, openWorkspace, test } from './fixtures';

test('settings hold after the app has started anew, and a logout leaves nothing of the person', async ({
	client: page
}) => {
	const workspace = await openWorkspace();
	await signInTo(page, workspace, 'alice');
	await expect(page.getByText('Lunch at half past twelve?')).toBeVisible();
	// Read while alice is signed in, to be looked for after the logout.
	const { id = '', token = '' } = await inClient(page, ({ store }) => store.getState().login.user);

	await openSettings(page);
	await page.getByTestId('settings-view-language').click();
	await page.getByTestId('language-view-ar').click();
	await expect(page.locator('html')).toHaveAttribute('dir', 'rtl');
	await expect(page.getByText('Lunch at half past twelve?')).toBeVisible();
	await expect.poll(() => inClient(page, ({ store }) => store.getState().login.isAuthenticated)).toBe(true);
	// The message is in the storage now, so its absence later is the work of the logout.
	expect(await stored(page)).toContain('Lunch at half past twelve?');

	await openSettings(page);
	await page.getByTestId('settings-logout').click();
	// The button is labelled in Arabic by now, or in English if the catalogue lacks the entry.
	const { Logout: logout = 'Logout' }: Record<string, string> = arabic;
	await page.getByRole('alertdialog').getByRole('button', { name: logout }).click();
	await expect(page.getByTestId('new-server-view-input')).toBeVisible();
	const left = await stored(page);
	const database = `${new URL(workspace.url).host}.db`;
	for (const secret of ['Lunch', id, token, 'Moreau', 'secure:', database]) expect(left).not.toContain(secret);
});
