/*
 * Signs in by password, with a second factor and through an outside provider, and reads the
 * outcome from the store with whereabouts. The provider is an HTTP server in the test's own
 * process, which enters bob in the workspace's records and sends the window back to the client.
 * Its answer can be held while the page behind is reloaded or closed.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from '@playwright/test';
import { inClient, openLogin, signIn } from './client';
import { expect, openWorkspace, test } from './fixtures';

/** The app's tree, and whose it is. */
const whereabouts = (page: Page) =>
	inClient(page, ({ store }) => {
		const { app, login } = store.getState();
		// Signed in this gives 'inside: alice', otherwise just the tree, such as 'outside'.
		return login.isAuthenticated ? `${app.root}: ${login.user.username}` : app.root;
	});

test('a wrong password says so and keeps the name; the right one signs in', async ({ client: page, workspace }) => {
	await openLogin(page, workspace);
	await signIn(page, 'alice', 'wrong');
	await expect(page.getByText('User not found or incorrect password')).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();
	await expect(page.getByTestId('login-view-email')).toHaveValue('alice');

	await page.getByTestId('login-view-password').fill('alice-demo');
	await page.getByTestId('login-view-password').press('Enter');
	await expect.poll(() => whereabouts(page)).toBe('inside: alice');
});

test('a second factor is asked for until it is right, or signs nobody in', async ({ client: page }) => {
	const lines: string[] = [];
	const workspace = await openWorkspace({ report: line => lines.push(line) });
	const code = page.getByTestId('two-factor-input');
	await openLogin(page, workspace);

	await signIn(page, 'carol', 'carol-demo');
	await expect(code).toBeFocused();
	// A wrong code that can't be the right one by chance.
	await page.keyboard.type('12\n');
	await expect(page.getByTestId('two-factor').getByText('Invalid code')).toBeVisible();
	await expect(code).toHaveValue('');
	await page.keyboard.press('Escape');
	await page.getByRole('button', { name: 'Cancel' }).click();
	await expect(page.getByText('Your credentials were rejected!')).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();
	expect(await whereabouts(page)).toBe('outside');

	await page.getByTestId('login-view-submit').click();
	await expect(code).toBeFocused();
	// The workspace reports its code in a line that ends in six digits; the newest line counts,
	// since the first try may have reported one too. The line break submits it.
	await page.keyboard.type(`${/\d{6}$/.exec(lines.at(-1) ?? '')?.[0]}\n`);
	await expect.poll(() => whereabouts(page)).toBe('inside: carol');
});

test('an account from elsewhere signs in through a window of its own', async ({ client: page }) => {
	// Plays the provider and the workspace's own part at once: it vouches for bob and sends the browser back.
	let isReady = Promise.resolve();
	// Uses workspace, which is declared further down because it needs this server's port first.
	// That works, as the callback runs only when a request comes.
	const provider = createServer(async ({ url = '' }, response) => {
		await isReady;
		const state = new URL(url, 'http://localhost').searchParams.get('state') ?? '';
		const { credentialToken, redirectUrl } = JSON.parse(Buffer.from(state, 'base64url').toString());
		// Entered before the redirect goes out, so the token is known when the browser comes back
		// with it.
		workspace.records.externalLogins.set(credentialToken, 'bob');
		const result = `credentialToken=${credentialToken}&credentialSecret=secret&type=oauth`;
		// Many providers cut their pages off from whoever has opened them.
		const headers = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Content-Type': 'text/html' };
		response.writeHead(200, headers).end(`<script>location.href = '${redirectUrl}?${result}'</script>`);
	});
	// Port 0 lets the system pick a free one, which can be read only once the server listens.
	await new Promise<void>(ready => provider.listen(0, ready));
	const serverURL = `http://localhost:${(provider.address() as AddressInfo).port}`;
	const workspace = await openWorkspace({
		loginServices: [
			{
				_id: 'staff',
				service: 'staff',
				name: 'staff',
				custom: true,
				clientId: 'id',
				serverURL,
				authorizePath: '/sign-in'
			}
		]
	});

	await openLogin(page, workspace);
	const popup = page.waitForEvent('popup');
	await page.getByRole('button', { name: 'Continue with Staff' }).click();
	await expect.poll(() => whereabouts(page)).toBe('inside: bob');
	await expect.poll(async () => (await popup).isClosed()).toBe(true);

	// Phones' browsers load a page anew that has lain behind the window for long, or close it.
	for (const fate of ['reload', 'close'] as const) {
		await inClient(page, ({ store }) => store.dispatch({ type: 'LOGOUT' }));
		await openLogin(page, workspace);
		let finish = () => {};
		// Put in place before the click, or the provider would answer while the page is still
		// there.
		isReady = new Promise(resolve => {
			finish = resolve;
		});
		const next = page.waitForEvent('popup');
		await page.getByRole('button', { name: 'Continue with Staff' }).click();
		const opened = await next;
		await page[fate]();
		// The answer is let through only once the new page is up; a closed page has nothing to
		// wait for.
		if (fate === 'reload') await expect(page.getByTestId('new-server-view')).toBeVisible();
		finish();
		// After a close, the window that was the popup is what is left and has to become the app.
		// The first page is gone for good then, so close is the last round.
		await expect.poll(() => whereabouts(fate === 'reload' ? page : opened)).toBe('inside: bob');
	}

	provider.close();
});
