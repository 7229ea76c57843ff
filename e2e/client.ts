import { expect, type Locator, type Page, type Route } from '@playwright/test';
import { loginRequest } from '../app/store/actions/login';
import { serverRequest } from '../app/store/actions/server';
import type { RootEnum } from '../app/store/enums';
import type { RootState } from '../app/store/rootReducer';
import type { Workspace } from '../workspace/startWorkspace';

/** What the app offers to tests, by name (see app/platform/testDoubles.ts). */
interface Offered {
	store: {
		getState(): RootState;
		dispatch(action: { type: string; [field: string]: unknown }): void;
		subscribe(listener: () => void): () => void;
	};
	preferences: {
		getString(key: string): string | null;
		setString(key: string, value: string): void;
		setMap(key: string, value: unknown): void;
		removeItem(key: string): void;
	};
	setLanguage(code: string): void;
	navigation: { setParams(params: object): void; navigate(name: string, params?: object): void };
	calls: Pick<typeof import('../app/media-signaling/mediaSession'), 'mediaSessionInstance'> &
		Pick<typeof import('../app/media-signaling/callStore'), 'useCallStore'> &
		Pick<typeof import('../app/media-signaling/ringingCalls'), 'useRingingCalls'>;
	setTheme(changes: { currentTheme?: string; darkLevel?: string }): void;
}

/** Runs a function in the page, with what the app offers there. It waits until the app has started. */
export async function inClient<Result, Argument = undefined>(
	page: Page,
	act: (offered: Offered, argument: Argument) => Result | Promise<Result>,
	argument?: Argument
): Promise<Result> {
	await page.waitForFunction('globalThis.appForTests?.offered.setTheme');
	// A function can't be sent to the page, but its source can. Where a script runs it, the functions inside are wrapped in
	// a helper that keeps their names, which the page doesn't have.
	const source = `(__name => (${act.toString()})(globalThis.appForTests.offered, ${JSON.stringify(argument)}))(it => it)`;
	return page.evaluate<Result>(source);
}

/**
 * Starts the client in this page, open to tests (see app/platform/testDoubles.ts), and without its logo's entrance. They may
 * press at once what has come up.
 */
export async function openClient(page: Page, { withLogo = false } = {}): Promise<void> {
	const doubles = { presses: { firstMoment: 0 }, ...(!withLogo && { splash: { shownFor: 0 } }) };
	await page
		.context()
		.addInitScript(door => Object.assign(globalThis, { RUNNING_E2E_TESTS: 'true', appForTests: door }), {
			offered: {},
			doubles
		});
	await page.goto('/');
}

/** Twice in the same place, as people do who don't wait for what comes up there. */
export async function pressTwice(page: Page, target: Locator, press: 'tap' | 'click' = 'click'): Promise<void> {
	await target.scrollIntoViewIfNeeded();
	const box = await target.boundingBox();
	if (!box) throw new Error('There is nothing to press');
	const place = [box.x + box.width / 2, box.y + box.height / 2] as const;
	const once = () => (press === 'tap' ? page.touchscreen.tap(...place) : page.mouse.click(...place));
	// They have read what they press.
	await page.waitForTimeout(500);
	await setHasty(page, false);
	await once();
	await page.waitForTimeout(200);
	await once();
	await setHasty(page, true);
}

/** Whether tests may press at once what has come up, unlike people. */
export const setHasty = (page: Page, isHasty: boolean) =>
	page.evaluate(
		presses => {
			const { appForTests } = globalThis as unknown as { appForTests: { doubles: object } };
			Object.assign(appForTests.doubles, { presses });
		},
		isHasty ? { firstMoment: 0 } : undefined
	);

/** Opens the client's tree for a root state, as the flows of a session do. */
export async function showRoot(page: Page, root: RootEnum, text?: string): Promise<void> {
	// The launch ends with a tree of its own, which would take the place of an earlier one.
	await page.waitForFunction('globalThis.appForTests?.offered.store?.getState().app.root');
	await inClient(page, ({ store }, fields) => store.dispatch({ type: 'APP_START', ...fields }), { root, text });
}

/** Opens a screen by its name, or the stack that holds it. */
export const showScreen = (page: Page, name: string, params?: object) =>
	inClient(page, ({ navigation }, [screen, given]) => navigation.navigate(screen, given), [name, params] as const);

/** Where something stands, once it is in sight and has come to rest. */
export async function placeOf(element: Locator) {
	// It waits for all that a press would wait for.
	await element.hover({ trial: true });
	const place = await element.boundingBox();
	if (!place) throw new Error(`${element} has gone again`);
	return place;
}

/** Calls to these addresses hang, as on a dead network, until they are let through. Then they break off, and can be repeated. */
export async function swallow(page: Page, addresses: RegExp) {
	const swallowed: Route[] = [];
	await page.route(addresses, route => void swallowed.push(route));
	return {
		swallowed,
		async letThrough() {
			// The page may have given them up.
			await Promise.all(swallowed.map(route => route.abort().catch(() => {})));
			// What hangs by then would go on its way.
			await page.unroute(addresses);
		}
	};
}

/** A question that nobody has answered yet. */
export const openDialog = (page: Page) =>
	page.evaluate(() => document.body.appendChild(document.createElement('dialog')).showModal());

/** A room in the rooms list. */
export const roomRow = (page: Page | Locator, name: string) => page.getByTestId(`rooms-list-view-item-${name}`);

/** Follows a link of the app in the running client; `address` is what stands behind its scheme. */
export const followLink = (page: Page, address: string) =>
	page.evaluate(link => {
		location.hash = `link=${encodeURIComponent(link)}`;
	}, `sorvel://${address}`);

export async function openSettings(page: Page): Promise<void> {
	await page.getByTestId('rooms-list-view-sidebar').click();
	const item = page.getByTestId('sidebar-settings');
	// Beside the open room the settings open at once.
	await expect(item.or(page.getByTestId('settings-view'))).toBeVisible();
	if (await item.isVisible()) await item.click();
}

/** Adds the workspace and signs in there, as the screens do but without them: they have tests of their own. */
export async function signInTo(page: Page, { url }: Workspace, user: string): Promise<void> {
	const add = serverRequest(url);
	const login = loginRequest({ user, password: `${user}-demo` });
	await inClient(
		page,
		async ({ store }, actions) => {
			const until = (holds: (state: RootState) => boolean) =>
				new Promise<void>(resolve => {
					const check = () => holds(store.getState()) && resolve();
					store.subscribe(check);
					check();
				});
			await until(({ app }) => app.root === 'outside');
			store.dispatch(actions.add);
			await until(({ server }) => server.server === actions.add.server && server.connected);
			// Nobody types a password before the rest of the settings has come.
			await until(({ settings }) => settings.E2E_Enable !== undefined);
			store.dispatch(actions.login);
		},
		{ add, login }
	);
}

export async function openLogin(page: Page, { url }: Workspace): Promise<void> {
	await page.getByTestId('new-server-view-input').fill(url);
	await page.getByTestId('new-server-view-button').click();
	await page.getByTestId('workspace-view-login').click();
}

export async function signIn(page: Page, user: string, password: string): Promise<void> {
	await page.getByTestId('login-view-email').fill(user);
	await page.getByTestId('login-view-password').fill(password);
	await page.getByTestId('login-view-submit').click();
}

/** All that the page has stored, in one text. */
export async function stored(page: Page): Promise<string> {
	// The databases save themselves half a second after a change.
	await page.waitForTimeout(1000);
	return page.evaluate(async () => {
		const done = <Result>(request: IDBRequest<Result>) =>
			new Promise<Result>(resolve => {
				request.onsuccess = () => resolve(request.result);
			});
		const texts = [JSON.stringify(localStorage), document.cookie];
		for (const { name = '' } of await indexedDB.databases()) {
			texts.push(name);
			const database = await done(indexedDB.open(name));
			for (const table of database.objectStoreNames) {
				const rows = await done(database.transaction(table).objectStore(table).getAll());
				texts.push(JSON.stringify(rows));
			}
			database.close();
		}
		return texts.join('\n');
	});
}
