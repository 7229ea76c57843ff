/*
 * Follows the app from its start through splash, root trees, themes, storage and a second tab. The
 * tests push the app's state through inClient and showRoot and then look at what the browser
 * shows. Where something has to outlast the page, they reload it or open another page in the same
 * context, which shares the storage.
 */
import { RootEnum } from '../app/store/enums';
import { inClient, openClient, placeOf, showRoot } from './client';
import { expect, test } from './fixtures';

const backgrounds = { light: 'rgb(255, 255, 255)', dark: 'rgb(31, 35, 41)', black: 'rgb(0, 0, 0)' };

test('the splash gives way to the tree of the root state', async ({ page }, { project }) => {
	await openClient(page, { withLogo: true });
	// Checked before its absence, because a count of 0 would also hold for a splash that never
	// came.
	await expect(page.getByTestId('splash')).toBeVisible();
	await expect(page.getByTestId('splash')).toHaveCount(0);
	await expect(page.getByTestId('new-server-view')).toBeVisible();

	await showRoot(page, RootEnum.ROOT_SET_USERNAME);
	await expect(page.getByTestId('set-username-view')).toBeVisible();
	await showRoot(page, RootEnum.ROOT_INSIDE);
	// The precision of -1 below allows a difference of less than 5 pixels: 316 passes for 320, 326
	// doesn't.
	const rooms = await placeOf(page.getByTestId('rooms-list-view'));
	// A tablet keeps a place for the open room beside them.
	expect(rooms.width).toBeCloseTo(project.name === 'tablet' ? 320 : 390, -1);
	await showRoot(page, RootEnum.ROOT_LOADING, 'Logging out');
	await expect(page.getByText('Logging out\nPlease wait')).toBeVisible();
	await showRoot(page, RootEnum.ROOT_OUTSIDE);
	await expect(page.getByTestId('new-server-view')).toBeVisible();
});

test('the app starts without fonts that never come', async ({ page }) => {
	// Answers nothing at all, so the fonts neither arrive nor fail.
	await page.route('**/*.ttf', () => {});
	await openClient(page);
	await expect(page.getByTestId('new-server-view')).toBeVisible();
});

test('a theme applies at once and is there after a reload', async ({ client: page }) => {
	// Takes the first element in document order that has a colour of its own; transparent ones are
	// computed as rgba(0, 0, 0, 0). While there is none it gives undefined, and the poll goes on.
	const background = () =>
		page.evaluate(() =>
			Array.from(document.querySelectorAll('#root *'), element => getComputedStyle(element).backgroundColor).find(
				color => color !== 'rgba(0, 0, 0, 0)'
			)
		);
	for (const [currentTheme, darkLevel, theme] of [
		['dark', 'dark', 'dark'],
		['dark', 'black', 'black'],
		['light', 'black', 'light']
	] as const) {
		// Applied for now and stored for the reload; the same colour is expected both times.
		await inClient(
			page,
			({ setTheme, preferences }, chosen) => {
				setTheme(chosen);
				preferences.setMap('VQ_THEME_PREFERENCES_KEY', chosen);
			},
			{ currentTheme, darkLevel }
		);
		await expect.poll(background).toBe(backgrounds[theme]);
		await page.reload();
		await expect.poll(background).toBe(backgrounds[theme]);
	}

	await inClient(page, ({ setTheme }) => setTheme({ currentTheme: 'automatic' }));
	await page.emulateMedia({ colorScheme: 'dark' });
	await expect.poll(background).toBe(backgrounds.black);
	await page.emulateMedia({ colorScheme: 'light' });
	await expect.poll(background).toBe(backgrounds.light);
});

test('a chosen theme counts before the app has loaded', async ({ client: page }) => {
	await inClient(page, ({ setTheme }) => setTheme({ currentTheme: 'dark' }));
	// Looks at the body, because with the scripts blocked nothing is drawn inside the root.
	const background = () => page.evaluate(() => getComputedStyle(document.body).backgroundColor);
	await expect.poll(background).not.toBe('rgb(255, 255, 255)');
	await page.route('**/*.js', route => route.abort());
	await page.reload();
	expect(await background()).toBe(backgrounds.black);
});

test('what was written last is there after the page was closed, and nobody can read it in the storage', async ({
	client: page,
	context
}) => {
	// Nothing waits between this write and the closing, so the write has to get through by itself.
	await inClient(page, ({ preferences }) => preferences.setString('a-telling-name', 'a-secret-value'));
	await page.close();

	const next = await context.newPage();
	await next.goto('/');
	expect(await inClient(next, ({ preferences }) => preferences.getString('a-telling-name'))).toBe('a-secret-value');
	// IndexedDB is left out of the state unless asked for.
	const { origins } = await context.storageState({ indexedDB: true });
	const stored = JSON.stringify(origins);
	// An empty dump would pass the next check for the wrong reason.
	expect(stored.length).toBeGreaterThan(100);
	expect(stored).not.toMatch(/telling|secret-value/);
});

test.describe('in an Arabic browser', () => {
	test.use({ locale: 'ar-EG' });

	test('the page runs from right to left from the start', async ({ client: page }) => {
		await expect(page.getByTestId('new-server-view')).toBeVisible();
		await expect(page.locator('html[lang=ar][dir=rtl]')).toBeAttached();
		await showRoot(page, RootEnum.ROOT_LOADING, 'Logging out');
		await expect(page.getByText('Logging out')).toBeVisible();
	});
});

test('the app works in one tab at a time, and moves over when asked to', async ({ client: page, context }) => {
	await expect(page.getByTestId('new-server-view')).toBeVisible();
	const second = await context.newPage();
	await second.goto('/');
	await second.getByTestId('other-tab-view-use-here').click();
	await expect(second.getByTestId('new-server-view')).toBeVisible();
	await expect(page.getByTestId('other-tab-view-use-here')).toBeVisible();
	// Closing the second tab has to give the first its place back without a click.
	await second.close();
	await expect(page.getByTestId('new-server-view')).toBeVisible();
});
