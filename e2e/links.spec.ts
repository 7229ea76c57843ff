/*
 * Opens the client with an app link in its address, signs in at the identity provider's page
 * inside a frame, and ends in the room that the link names.
 */
import { expect, openWorkspace, test } from './fixtures';

test("a link leads through the organisation's own login to its room", async ({ page, baseURL }) => {
	const workspace = await openWorkspace({ client: baseURL, identityProvider: true });
	// Encoded twice: first the host inside the link, then the whole link as one parameter of the
	// page's address.
	const link = `sorvel://room?${new URLSearchParams({ host: workspace.url, path: 'channel/design' })}`;
	await page.goto(`/?${new URLSearchParams({ link })}`);
	await page.getByTestId('workspace-view-login').click();
	await page.getByLabel('Continue with Staff').click();

	const provider = page.frameLocator('iframe');
	await provider.getByLabel('User name').fill('alice');
	await provider.getByLabel('Password').fill('alice-demo');
	// Whose page it is shows above it.
	await expect(page.getByText(`127.0.0.1:${workspace.port}`)).toBeVisible();
	await provider.getByRole('button', { name: 'Sign in' }).click();
	await expect(page.getByTestId('room-view-title-design')).toBeVisible();
});
