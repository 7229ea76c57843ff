import german from '../app/i18n/catalogues/de.json';
import english from '../app/i18n/catalogues/en.json';
import swedish from '../app/i18n/catalogues/sv.json';
import { openClient, openSettings, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

test.describe('in a German browser', () => {
	test.use({ locale: 'de-AT' });

	test('the first screen is in German, and no other language is fetched', async ({ page }) => {
		const fetched: string[] = [];
		page.on('request', request => {
			const name = /\/([^/]+)-[0-9a-f]{32}\.js$/.exec(request.url())?.[1];
			if (name) fetched.push(name);
		});
		await openClient(page);
		await expect(page.getByTestId('new-server-view')).toContainText(german.Connect);
		await expect(page.locator('html')).toHaveAttribute('lang', 'de');
		expect(fetched).toEqual(['index', 'de', 'de']);
	});

	test('texts that come late take the place of the English ones, and what is typed stays', async ({ page }) => {
		let letThrough = () => {};
		const held = new Promise<void>(resolve => {
			letThrough = resolve;
		});
		await page.route('**/de-*.js', async route => {
			await held;
			await route.continue();
		});
		// The page counts as loaded only when nothing is on its way any more.
		const asked = page.waitForRequest('**/de-*.js');
		const loading = openClient(page);
		await asked;
		const screen = page.getByTestId('new-server-view');
		await expect(screen).toContainText(english.Connect);
		const address = page.getByTestId('new-server-view-input');
		await address.fill('chat.example');
		letThrough();
		await loading;
		await expect(screen).toContainText(german.Connect);
		await expect(address).toHaveValue('chat.example');
	});
});

test('a language whose texts cannot be fetched is not taken; the next try shows it at once, and so does the next start', async ({
	client: page
}) => {
	await signInTo(page, await openWorkspace(), 'alice');
	await openSettings(page);
	await page.route('**/sv-*.js', route => route.abort());
	await page.getByTestId('settings-view-language').click();
	await page.getByTestId('language-view-sv').click();
	const action = english.saving_preferences;
	const failure = page.getByText(english.There_was_an_error_while_action.replace('{{action}}', action));
	await expect(failure).toBeVisible();
	await page.keyboard.press('Escape');
	await expect(failure).toHaveCount(0);

	await page.unroute('**/sv-*.js');
	await openSettings(page);
	await expect(page.getByTestId('settings-view')).toContainText(english.Language);
	await page.getByTestId('settings-view-language').click();
	await page.getByTestId('language-view-sv').click();
	await openSettings(page);
	await expect(page.getByTestId('settings-view')).toContainText(swedish.Language);

	await page.reload();
	await openSettings(page);
	await expect(page.getByTestId('settings-view')).toContainText(swedish.Language);
});
