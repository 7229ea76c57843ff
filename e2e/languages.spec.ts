/*
 * Runs the client under different browser locales and account languages and checks which catalogue
 * files are fetched, which texts show and which way the layout runs. The expected words are taken
 * from the JSON catalogues, so the tests follow a changed translation. Routes that hold back or
 * abort a catalogue are set before the step that fetches it. Helpers such as rootOf and longestOf
 * stand between the tests; that works because the test bodies run after the module has been read
 * to its end.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import german from '../app/i18n/catalogues/de.json';
import english from '../app/i18n/catalogues/en.json';
import swedish from '../app/i18n/catalogues/sv.json';
import { RootEnum } from '../app/store/enums';
import { inClient, openClient, openSettings, showRoot, showScreen, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

test.describe('in a German browser', () => {
	test.use({ locale: 'de-AT' });

	test('the first screen is in German, and no other language is fetched', async ({ page }) => {
		const fetched: string[] = [];
		page.on('request', request => {
			// A script named de-, 32 hex digits and .js gives de. Names of another shape give
			// undefined and aren't counted.
			const name = /\/([^/]+)-[0-9a-f]{32}\.js$/.exec(request.url())?.[1];
			if (name) fetched.push(name);
		});
		await openClient(page);
		await expect(page.getByTestId('new-server-view')).toContainText(german.Connect);
		await expect(page.locator('html')).toHaveAttribute('lang', 'de');
		// Compares order and number too: the two requests for de have to come after index, and
		// another language would be one entry too many.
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
		// Not awaited yet: it can't end while the route holds the file, and the release comes
		// further down.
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

	test('who has chosen no language finds the one that the app speaks marked', async ({ client: page }) => {
		await signInTo(page, await openWorkspace(), 'alice');
		await openSettings(page);
		await page.getByTestId('settings-view-language').click();
		await expect(page.getByTestId('language-view-de')).toBeChecked();
	});
});

test('the layout follows the language into a workspace, out of it and after signing out', async ({ client: page }) => {
	const [arabic, plain] = [await openWorkspace(), await openWorkspace()];
	// Changed in the records before anybody signs in, so the first login already brings the
	// language. If no alice were found, the assignment would go to a throwaway object.
	Object.assign(arabic.records.people.named('alice') ?? {}, { language: 'ar' });
	Object.assign(plain.records.people.named('alice') ?? {}, { language: 'en' });
	const direction = page.locator('html');
	const isInside = () => rootOf(page);
	await signInTo(page, plain, 'alice');
	await expect.poll(isInside).toBe('inside true');
	// Leaves the tree without signing out, so the session in this workspace is still there for the
	// switch below.
	await showRoot(page, RootEnum.ROOT_OUTSIDE);
	await signInTo(page, arabic, 'alice');
	await expect(direction).toHaveAttribute('dir', 'rtl');
	await expect.poll(isInside).toBe('inside true');

	// The Arabic workspace is open now, so starting with the plain one makes both rounds a real
	// turn, and the loop ends in rtl for the sign-out.
	for (const [workspace, side] of [
		[plain, 'ltr'],
		[arabic, 'rtl']
	] as const) {
		await page.getByTestId('rooms-list-header-servers-list-button').click();
		await page.getByTestId(`server-item-${workspace.url}`).click();
		await expect(direction).toHaveAttribute('dir', side);
		await expect.poll(isInside).toBe('inside true');
	}
	await inClient(page, ({ store }) => store.dispatch({ type: 'LOGOUT' }));
	await expect(direction).toHaveAttribute('dir', 'ltr');
	// One session is left, the plain one, and the app is expected to go on in it instead of
	// showing a login.
	await expect.poll(isInside).toBe('inside true');
});

test('a direction that is left from somebody else turns round once', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await expect.poll(() => rootOf(page)).toBe('inside true');
	// Planted before a reload, so the page starts with a direction that doesn't fit its language.
	await page.evaluate(() => localStorage.setItem('layoutDirection', 'rtl'));
	await page.reload();
	await expect(page.locator('html')).toHaveAttribute('dir', 'ltr');
	await expect.poll(() => rootOf(page)).toBe('inside true');
});

/**
 * Joins both values into one string such as 'inside true', so a single poll waits until tree and
 * login agree.
 */
const rootOf = (page: Page) =>
	inClient(page, ({ store }) => `${store.getState().app.root} ${store.getState().login.isAuthenticated}`);

test('who reads English downloads no other language', async ({ page, baseURL }) => {
	const scripts: string[] = [];
	page.on('request', request => {
		if (request.resourceType() === 'script' && request.url().startsWith(`${baseURL}`)) scripts.push(request.url());
	});
	await openClient(page);
	await expect(page.getByTestId('new-server-view')).toContainText(english.Connect);
	const downloaded = await Promise.all(scripts.map(async url => (await page.request.get(url)).text()));

	const holds = (text: string) => downloaded.some(script => script.includes(escaped(text)));
	// Proves that the search finds a text when it is there; without this, an empty list below
	// could just mean that the spelling never matches.
	expect(holds(longestOf('en'))).toBe(true);
	const others = readdirSync(CATALOGUES).map(file => file.replace('.json', ''));
	expect(others.filter(code => code !== 'en' && holds(longestOf(code)))).toEqual([]);
});

const CATALOGUES = join(__dirname, '../app/i18n/catalogues');

/** The longest text that is the language's own and stands in a script as it is. */
function longestOf(code: string): string {
	const texts: Record<string, string> = JSON.parse(readFileSync(join(CATALOGUES, `${code}.json`), 'utf8'));
	// Quotes and line breaks may be written differently in a script, so such texts are no use for
	// the search. A text equal to the English one would be found in the English script and blame
	// the wrong language. English is exempt, since it equals itself throughout and nothing would
	// be left.
	const own = Object.entries(texts).filter(
		([key, text]) => !/["'`\n]/.test(text) && (code === 'en' || text !== (english as Record<string, string>)[key])
	);
	return own.reduce((longest, [, text]) => (text.length > longest.length ? text : longest), '');
}

/** As the bundler writes letters that aren't English. */
const escaped = (text: string) =>
	text.replace(/[^ -~]/g, letter => {
		const code = letter.charCodeAt(0).toString(16);
		return code.length > 2 ? `\\u${code.padStart(4, '0')}` : `\\x${code.padStart(2, '0')}`;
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

	// Clears what was in memory, so the Swedish that follows comes from a saved choice.
	await page.reload();
	await openSettings(page);
	await expect(page.getByTestId('settings-view')).toContainText(swedish.Language);
});

test('a language that comes from elsewhere reaches all that is open', async ({ client: page }) => {
	await signInTo(page, await openWorkspace(), 'alice');
	const room = { rid: 'GENERAL', t: 'c', name: 'general' };
	for (const [screen, params] of [
		['RoomView', room],
		['RoomActionsView', room],
		['StatusView'],
		['ProfileStackNavigator'],
		['NewMessageStackNavigator', { screen: 'NewMessageView' }],
		['NewMessageStackNavigator', { screen: 'CreateDiscussionView' }]
	] as const) {
		await inClient(page, ({ setLanguage }) => setLanguage('en'));
		await showScreen(page, screen, params);
		// Shows that the screen has texts which the check can find. Otherwise an empty result
		// after the switch would prove nothing.
		await expect.poll(() => englishTexts(page), screen).not.toEqual([]);
		await inClient(page, ({ setLanguage }) => setLanguage('de'));
		await expect.poll(() => englishTexts(page), screen).toEqual([]);
	}
});

const germanTexts = new Set(Object.values<string>(german));
/** Each English text that German has another one for, whatever stands in its gaps. */
const inEnglish = Object.entries<string>(english)
	.filter(([key, text]) => ![undefined, text].includes((german as Record<string, string>)[key]))
	.map(([, text]) => new RegExp(`^${text.replace(/[^\w\s{}]/g, '\\$&').replace(/{{\w+}}/g, '.+')}$`));

/** What is seen or heard, is one of our texts, and would read otherwise in German. */
async function englishTexts(page: Page): Promise<string[]> {
	const texts = await page.evaluate(() =>
		[...document.querySelectorAll('[aria-label], [placeholder], [dir=auto]')]
			.filter(element => element.checkVisibility())
			.flatMap(element => [
				element.getAttribute('aria-label') ?? '',
				element.getAttribute('placeholder') ?? '',
				element.matches('[dir=auto]') ? element.textContent.trim() : ''
			])
	);
	// A catalogue text 'Hi {{name}}!' has become a pattern that fits 'Hi Bob!' from end to end.
	// Texts that are German entries as well are dropped first, since they are right in either
	// language.
	return [...new Set(texts)].filter(text => !germanTexts.has(text) && inEnglish.some(pattern => pattern.test(text)));
}
