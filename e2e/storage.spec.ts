/*
 * Checks that what the client keeps in the browser survives reloads, deletions, newer formats and
 * damage, and that the user is told where storing fails. Most tests sign in, wait with stored
 * until the databases are written, change them behind the client's back, and open the app again.
 * Changes to the contents are made from /favicon.ico, which shares the app's origin and so its
 * databases, but runs no client that could write over them.
 */
import type { Page } from '@playwright/test';
import { inClient, roomRow, signInTo, stored } from './client';
import { expect, test } from './fixtures';

const composer = (page: Page) => page.getByTestId('message-composer-input');

test('a session outlasts a reload at the moment in which the rooms show', async ({ client: page, workspace }) => {
	// As on a slow disk: the browser stores no database before the page has gone.
	await page.evaluate(() => Object.assign(IDBObjectStore.prototype, { put: () => undefined }));
	await signInTo(page, workspace, 'alice');
	await expect(roomRow(page, 'general')).toBeVisible();
	await page.reload();
	await expect(roomRow(page, 'general')).toBeVisible();
	expect(await inClient(page, ({ store }) => store.getState().login.user.username)).toBe('alice');
});

test('databases that the browser deletes from an open page are made anew', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	await stored(page);
	await page.evaluate(async () => {
		for (const { name = '' } of await indexedDB.databases()) {
			const request = indexedDB.deleteDatabase(name);
			// The handlers are set in the same turn as the request, before an event can fire.
			// Success comes only when no connection to the database is open any more, so the
			// running client has to let go of its own.
			await new Promise((resolve, reject) => Object.assign(request, { onsuccess: resolve, onerror: reject }));
		}
	});
	await composer(page).fill('Still to be written');
	expect(await stored(page)).toContain('general');
	// Holds back the server's answer, so the room and the draft can only come from the databases
	// made anew.
	const release = workspace.traffic.holdNext('subscriptions.get');
	await page.reload();
	await roomRow(page, 'general').click();
	await expect(composer(page)).toHaveValue('Still to be written');
	release();
});

test('a database that a later version of the app has stored is taken as it is', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	await composer(page).fill('Two hours of careful writing');
	const back = page.getByTestId('header-back');
	// The button shows only in some layouts, and isVisible answers at once instead of waiting for
	// it.
	if (await back.isVisible()) await back.click();
	await stored(page);
	/** Gives the numbers that were there. */
	const setSchemas = (number: string) =>
		page.evaluate(async version => {
			const done = <Result>(request: IDBRequest<Result>) =>
				new Promise<Result>(resolve => {
					request.onsuccess = () => resolve(request.result);
				});
			const found: string[] = [];
			for (const { name = '' } of await indexedDB.databases()) {
				// Other databases of the same origin are left alone; only these hold the records
				// with a schema version.
				if (!name.endsWith('.db')) continue;
				const database = await done(indexedDB.open(name));
				const table = database.transaction('LokiIncrementalData', 'readwrite').objectStore('LokiIncrementalData');
				for (const { key, value } of await done(table.getAll())) {
					// The value is serialised text, so the number is changed in place: a record
					// with "value":"12" after the version's name gets "value":"99", and 12 goes
					// into found.
					const changed = String(value).replace(/(_loki_schema_version","value":")(\d+)/, (_, start, before) => {
						found.push(before);
						return start + version;
					});
					// Writes back only what has changed. The awaited requests follow each other
					// without a gap, which keeps the transaction open.
					if (changed !== value) await done(table.put({ key, value: changed }));
				}
				database.close();
			}
			return found;
		}, number);
	await page.goto('/favicon.ico');
	const own = await setSchemas('99');
	// One number from each of the client's two databases; an empty list would mean that the
	// pattern no longer fits.
	expect(own).toHaveLength(2);
	await page.goto('/');
	await roomRow(page, 'general').click();
	await expect(composer(page)).toHaveValue('Two hours of careful writing');
	await stored(page);
	await page.goto('/favicon.ico');
	// The client has read the databases marked 99 and stored them under its own numbers again, so
	// the second call finds what the first one found.
	expect(await setSchemas('99')).toEqual(own);
});

test('a damaged database gives way to a new one, and the user is told', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await expect(roomRow(page, 'general')).toBeVisible();
	await stored(page);
	// The open client would store its own values over the damaged ones.
	await page.goto('/favicon.ico');
	const names = await page.evaluate(async () => {
		const done = <Result>(request: IDBRequest<Result>) =>
			new Promise<Result>(resolve => {
				request.onsuccess = () => resolve(request.result);
			});
		const all = (await indexedDB.databases()).flatMap(({ name = '' }) => (name.endsWith('.db') ? name : []));
		for (const name of all) {
			const database = await done(indexedDB.open(name));
			const table = database.transaction('LokiIncrementalData', 'readwrite').objectStore('LokiIncrementalData');
			const { key, value } = await done(table.get('loki'));
			// Without its last nine characters the serialised text breaks off and can't be parsed.
			await done(table.put({ key, value: value.slice(0, -9) }));
			database.close();
		}
		return all;
	});
	expect(names).toHaveLength(2);
	await page.goto('/');
	// Each damaged database is told of separately, so the notice has to be answered twice.
	for (const _ of names) {
		await expect(page.getByText(/^Some of what was stored here is damaged/)).toBeVisible();
		await page.getByRole('button', { name: 'OK' }).click();
	}
	await expect(roomRow(page, 'general')).toBeVisible();
	// After another reload there is no notice, which shows that the new databases were stored in
	// place of the damaged ones.
	await page.reload();
	await expect(roomRow(page, 'general')).toBeVisible();
	await expect(page.getByText(/^Some of what/)).toBeHidden();
});

test('who signs in where there is no room left is told why that fails', async ({ client: page, workspace }) => {
	await page.evaluate(() => {
		// Fills the storage with ever smaller pieces, from 4194304 characters halved down to 1.
		// The inner loop has no end of its own: it stops when setItem throws, and the next length
		// fills the gap that is left.
		for (let length = 2 ** 22; length >= 1; length /= 2) {
			try {
				for (let count = 0; ; count += 1) localStorage.setItem(`full ${length} ${count}`, 'x'.repeat(length));
			} catch {}
		}
	});
	await signInTo(page, workspace, 'alice');
	await expect(page.getByText(/^There is no room left to store your login/)).toBeVisible();
});

test('a browser that stores nothing for the app is told of', async ({ page }) => {
	// Runs before the page's own scripts, so the app meets the refusal at its very first access.
	// Browsers throw this error where a user has blocked stored data.
	await page.addInitScript(() => {
		Object.defineProperty(window, 'localStorage', {
			get() {
				throw new DOMException('Access is denied for this document.', 'SecurityError');
			}
		});
	});
	await page.goto('/');
	await expect(page.getByText(/^Sorvel needs to store data/)).toBeVisible();
});
