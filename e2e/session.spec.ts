/*
 * Follows who is signed in to which workspace while connections drop, sessions end and people move
 * between workspaces. The state of the client is condensed into one line, such as 'alice at Ours',
 * and the tests poll it because a sign-in or a reconnection completes in stages. Workspaces keep
 * records and a log of calls, which show what has really arrived there, whatever the page
 * displays.
 */
import type { Page } from '@playwright/test';
import { RootEnum } from '../app/store/enums';
import type { Workspace } from '../workspace/startWorkspace';
import { followLink, inClient, roomRow, showRoot, signInTo, stored, swallow } from './client';
import { expect, openWorkspace, test } from './fixtures';

/** Who is signed in where, as far as the session is live. */
const session = (page: Page) =>
	inClient(page, ({ store }) => {
		// User and workspace name come from different parts of the store. A change that mixed them
		// up would give a line such as 'alice at Second', which no test accepts.
		const { app, login, meteor, server, settings } = store.getState();
		const isLive = app.root === 'inside' && login.isAuthenticated && meteor.connected && server.connected;
		return isLive ? `${login.user.username} at ${settings.Site_Name}` : 'nobody';
	});

const open = (name: string) => openWorkspace({ settings: { Site_Name: name }, rooms: [] });

test('a session outlasts a reload and a lost connection, until the workspace ends it', async ({ client: page }) => {
	const workspace = await open('Ours');
	await signInTo(page, workspace, 'alice');
	await expect.poll(() => session(page)).toBe('alice at Ours');
	await page.reload();
	await expect.poll(() => session(page)).toBe('alice at Ours');

	await workspace.pause();
	await expect.poll(() => session(page)).toBe('nobody');
	// Counted while the workspace is paused, so the logins of the first sign-in and of the reload
	// are left out of the comparison.
	const logins = workspace.traffic.named('login').length;
	await workspace.resume();
	await expect.poll(() => session(page)).toBe('alice at Ours');
	// One over REST and one on the new connection.
	expect(workspace.traffic.named('login')).toHaveLength(logins + 2);

	workspace.forceLogout('alice');
	await expect(page.getByText("You've been logged out by the workspace.")).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();
	await expect(page.getByTestId('workspace-view-login')).toBeVisible();
});

test('a workspace that ends the session or lacks a user name lets everybody go on in another one', async ({
	client: page
}) => {
	const [good, bad] = [await open('Good'), await open('Bad')];
	await signInTo(page, good, 'alice');
	await expect.poll(() => session(page)).toBe('alice at Good');
	const enterBad = async () => {
		// Leads to the screens for signing in without logging out of the good workspace, so that
		// its session is there to return to.
		await showRoot(page, RootEnum.ROOT_OUTSIDE);
		await signInTo(page, bad, 'alice');
		await expect.poll(() => session(page)).toBe('alice at Bad');
	};
	await enterBad();
	bad.forceLogout('alice');
	await page.getByRole('button', { name: 'OK' }).click();
	// From the login of the bad workspace back to the choice of a workspace, and closing that
	// returns to the session that still holds.
	await page.getByRole('button', { name: 'Back' }).click();
	await page.getByTestId('new-server-view-close').click();
	await expect.poll(() => session(page)).toBe('alice at Good');

	await enterBad();
	// Takes the name from the record behind the client's back, so the reload meets a user without
	// one. If nobody were found, the change would go to a throwaway object and the next screen
	// would not appear.
	Object.assign(bad.records.people.named('alice') ?? {}, { username: undefined });
	await page.reload();
	await page.getByTestId('set-username-view-close').click();
	await expect.poll(() => session(page)).toBe('alice at Good');
});

test('what hangs when the user goes on to another workspace arrives all the same', async ({ client: page }) => {
	const second = await open('Second');
	const messages = [{ _id: 'own', from: 'alice', text: 'Tee?' }];
	const first = await openWorkspace({
		settings: { Site_Name: 'First' },
		rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'], messages }]
	});
	// Bob signs in here first, so that a live session waits for the change later on.
	await signInTo(page, second, 'bob');
	await expect.poll(() => session(page)).toBe('bob at Second');
	await showRoot(page, RootEnum.ROOT_OUTSIDE);
	await signInTo(page, first, 'alice');
	await roomRow(page, 'tea').click();

	// From here on both the new message and the edit hang, until they are let through after the
	// change of workspace.
	const { letThrough } = await swallow(page, /chat\.(sendMessage|update)/);
	const send = async (text: string) => {
		await page.getByTestId('message-composer-input').fill(text);
		await page.getByRole('button', { name: 'Send message' }).click();
	};
	await send('Milk?');
	await page.getByTestId('message-content-Tee?').click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	await expect(page.getByTestId('message-composer-input')).toHaveValue('Tee?');
	await send('Tea?');
	// Changes the workspace through the store, as both calls are still under way.
	await inClient(
		page,
		({ store }, server) =>
			store.dispatch({
				type: 'SERVER_SELECT_REQUEST',
				server,
				version: '8.4.0',
				fetchVersion: true,
				changeServer: true
			}),
		second.url
	);
	await letThrough();
	// The edited message is the older one, so 'Tea?' stands before 'Milk?'. Both have to arrive in
	// the first workspace although bob's session in the second is on screen.
	await expect.poll(() => first.records.messages.of('tea').map(({ msg }) => msg)).toEqual(['Tea?', 'Milk?']);
	await expect.poll(() => session(page)).toBe('bob at Second');
	await expect(page.getByRole('alertdialog')).toBeHidden();
});

test('an edit that has to be encrypted by now waits until its author is back, where the key is', async ({
	client: page
}) => {
	const messages = [{ _id: 'own', from: 'alice', text: 'Tee?' }];
	const tea = { _id: 'tea', name: 'tea', members: ['alice', 'bob'], messages };
	const first = await openWorkspace({ settings: { Site_Name: 'First', E2E_Enable: true }, rooms: [tea] });
	const second = await open('Second');
	await signInTo(page, second, 'bob');
	await expect.poll(() => session(page)).toBe('bob at Second');
	await showRoot(page, RootEnum.ROOT_OUTSIDE);
	await signInTo(page, first, 'alice');
	await page.getByTestId('listheader-encryption').waitFor();
	await roomRow(page, 'tea').click();

	const { swallowed, letThrough } = await swallow(page, /chat\.update/);
	await page.getByTestId('message-content-Tee?').click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	await expect(page.getByTestId('message-composer-input')).toHaveValue('Tee?');
	await page.getByTestId('message-composer-input').fill('Tea?');
	await page.getByRole('button', { name: 'Send message' }).click();
	// A link that names the host of a workspace takes the app there, whoever was signed in before.
	const lead = ({ url }: Workspace) => followLink(page, `room?${new URLSearchParams({ host: url })}`);
	await lead(second);
	await expect.poll(() => session(page)).toBe('bob at Second');
	// The first try broke off as its author left, and the next one hangs.
	await expect.poll(() => swallowed.length).toBe(2);
	// The key for those that follow is at hand only there.
	const room = first.records.rooms.find('tea');
	// The room becomes encrypted while the unencrypted edit hangs, so that edit is out of date
	// when it is let through.
	if (room) first.records.rooms.update(room, { encrypted: true });
	await letThrough();
	await lead(first);
	// Encrypted content in the record shows that the edit has arrived, and the row shows that
	// alice can still read it.
	await expect.poll(() => first.records.messages.find('own')?.content).toBeTruthy();
	await expect(roomRow(page, 'tea')).toContainText('Tea?');
	await expect(page.getByRole('alertdialog')).toBeHidden();
	// The message began as 'Tee?', so a match could only come from the edit going out unencrypted.
	expect(JSON.stringify(first.traffic.calls)).not.toContain('Tea?');
});

test('two workspaces side by side share nothing, and a logout leaves nothing behind', async ({ client: page }) => {
	// Collected from the start, as the token and the password must not appear in the console
	// either.
	const lines: string[] = [];
	page.on('console', message => lines.push(message.text()));
	const [first, second] = await Promise.all([open('First'), open('Second')]);

	await signInTo(page, first, 'alice');
	await expect.poll(() => session(page)).toBe('alice at First');
	await showRoot(page, RootEnum.ROOT_OUTSIDE);
	await signInTo(page, second, 'bob');
	await expect.poll(() => session(page)).toBe('bob at Second');
	await inClient(
		page,
		async ({ store }, addresses) => {
			// Even counts go to the second workspace and odd ones to the first, so the last, 49,
			// ends at the first with alice. The pauses run 0, 7, 14 up to 56 ms and then on from
			// 3, so each change meets the one before it at another stage.
			for (let count = 0; count < 50; count++) {
				const server = addresses[count % 2];
				store.dispatch({
					type: 'SERVER_SELECT_REQUEST',
					server,
					version: '8.4.0',
					fetchVersion: true,
					changeServer: true
				});
				await new Promise(resolve => setTimeout(resolve, (count * 7) % 60));
			}
		},
		[second.url, first.url]
	);
	await expect.poll(() => session(page)).toBe('alice at First');

	const token = await inClient(page, ({ store }) => store.getState().login.user.token ?? '');
	for (const text of [await stored(page), lines.join()]) {
		expect(text).not.toContain(token);
		expect(text).not.toContain('alice-demo');
	}

	// The workspace can't be told of the logout, and the device has to forget it all the same.
	await first.pause();
	await inClient(page, ({ store }) => store.dispatch({ type: 'LOGOUT', forcedByServer: false, message: '' }));
	await expect.poll(() => session(page)).toBe('bob at Second');
	const left = await stored(page);
	// Finding the second workspace proves that the storage was read, so the absence of the first
	// one means something.
	expect(left).toContain('Second');
	expect(left).not.toContain('First');
});
