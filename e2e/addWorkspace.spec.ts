/*
 * Walks the way from a typed address to a workspace and its login, by pointer and by keyboard, and
 * checks what the screen does when the address, the password or the connection fails. The tests
 * start at the same address field. Some take the workspace from the fixture, others open one with
 * a door or settings of its own, and pausing it or holding its answers brings about the failures
 * and the delays.
 */
import { inClient, openLogin, placeOf, roomRow, signIn } from './client';
import { expect, openWorkspace, test } from './fixtures';

test('an address leads to the workspace that lives there, and on to its login', async ({ client: page, workspace }) => {
	const field = page.getByTestId('new-server-view-input');
	await field.fill(`localhost:${workspace.port}`);
	await field.press('Enter');

	const screen = page.getByTestId('workspace-view');
	await expect(screen.getByText('Demo workspace')).toBeVisible();
	await expect(screen.getByText(workspace.url)).toBeVisible();
	const icon = screen.locator('img').first();
	// A broken image can be visible too, but its natural width stays 0 until a picture has loaded.
	await expect.poll(() => icon.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);

	await page.getByTestId('workspace-view-login').click();
	await expect(page.getByTestId('login-view')).toBeVisible();
});

test('whoever sits at a keyboard corrects a wrong address and a wrong password on the spot', async ({
	client: page,
	workspace
}) => {
	const correct = async (text: string) => {
		// Select all first, so that the text replaces what is there; the line break at its end
		// presses Enter.
		await page.keyboard.press('ControlOrMeta+a');
		await page.keyboard.type(`${text}\n`);
	};
	await page.getByTestId('new-server-view-input').focus();
	await page.keyboard.press('Shift+Tab');
	await page.keyboard.press('Tab');
	await page.keyboard.type('http://localhost:1\n');
	await expect(page.getByTestId('new-server-view')).toContainText("The workspace can't be reached.");
	// The first hold ends as soon as it is placed, the second only with tellName(), so the screen
	// can be measured while the name is still missing.
	workspace.traffic.holdNext('settings.public')();
	const tellName = workspace.traffic.holdNext('settings.public');
	await correct(workspace.url);

	// The name comes later than the buttons, and leaves them where they are.
	const login = page.getByTestId('workspace-view-login');
	await expect(login).toBeInViewport();
	const place = await placeOf(login);
	await expect(page.getByText('Demo workspace')).toHaveCount(0);
	tellName();
	await expect(page.getByText('Demo workspace')).toBeVisible();
	expect(await placeOf(login)).toEqual(place);

	await login.press('Enter');
	// Nobody has typed a name and a password before the screen has settled.
	await expect(page.getByRole('heading', { name: 'localhost' })).toBeFocused();
	await page.getByTestId('login-view-email').focus();
	// The first line break must lead on to the password, the second sends both. After OK the test
	// focuses nothing itself, so the correction works only if the focus is back in the password.
	await page.keyboard.type('alice\nwrong\n');
	await page.getByRole('button', { name: 'OK' }).click();
	await correct('alice-demo');
	await expect(roomRow(page, 'general')).toBeVisible();
});

test('a workspace behind a password of its own is reached with what the address carries', async ({ client: page }) => {
	const { port, say } = await openWorkspace({ door: 'Ann:p@ß:w' });
	// The first colon ends the name, %40 stands for the @ in the password, and the rest is left as
	// typed: Ann and p@ß:w.
	await page.getByTestId('new-server-view-input').fill(`Http://Ann:p%40ß:w@localhost:${port}`);
	await page.getByTestId('new-server-view-button').click();
	await page.getByTestId('workspace-view-login').click();
	await signIn(page, 'alice', 'alice-demo');
	await expect(roomRow(page, 'general')).toBeVisible();
	// This comes over the realtime connection alone.
	say('bob', 'general', 'Through the door');
	await expect(roomRow(page, 'general').getByText('Through the door')).toBeVisible();
});

test('the workspace in use stays behind its lock, and off the screen, while another one is being added', async ({
	client: page
}) => {
	const settings = { Force_Screen_Lock: true, Force_Screen_Lock_After: 2 };
	const workspace = await openWorkspace({ settings });
	await openLogin(page, workspace);
	await signIn(page, 'alice', 'alice-demo');
	for (const title of ['Choose your new passcode', 'Confirm your new passcode']) {
		await expect(page.getByText(title)).toBeVisible();
		await page.keyboard.type('123456');
	}
	await page.getByTestId('rooms-list-header-servers-list-button').click();
	await page.getByTestId('rooms-list-header-server-add').click();
	const field = page.getByTestId('new-server-view-input');
	await field.fill('chat.example');
	// Outlasts the 2 of Force_Screen_Lock_After, so the passcode is due when the banner leads
	// back.
	await page.waitForTimeout(2500);

	const isSignedIn = () =>
		inClient(page, ({ store }) => {
			const { login, meteor } = store.getState();
			return login.isAuthenticated && meteor.connected;
		});
	await workspace.pause();
	// Without seeing the loss first, the check after resume() could pass on the old connection.
	await expect.poll(isSignedIn).toBe(false);
	await workspace.resume();
	await expect.poll(isSignedIn).toBe(true);
	workspace.say('bob', 'general', 'The key is below the mat, @alice');
	const banner = page.getByRole('button', { name: 'Demo workspace: New message' });
	await expect(banner).toBeVisible();
	await expect(field).toHaveValue('chat.example');

	await banner.click();
	await expect(page.getByText('Enter your passcode')).toBeVisible();
	// The message has arrived, yet its text may not show before the passcode.
	await expect(page.getByText('below the mat')).toHaveCount(0);
	await page.keyboard.type('123456');
	await expect(page.getByTestId('room-view-messages').getByText('below the mat')).toBeVisible();
});

test('an address that leads nowhere says why, and stays in the field', async ({ client: page, workspace, baseURL }) => {
	await workspace.pause();
	const field = page.getByTestId('new-server-view-input');
	// The second address needs the workspace paused, so resume() comes after the loop; the third
	// one is answered, but not by a workspace.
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
