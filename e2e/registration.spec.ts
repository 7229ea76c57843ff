/*
 * One newcomer's whole way through the client, from the address of the workspace to the rooms
 * list. The steps depend on each other: the address is confirmed in a second page of the same
 * browser context before the newcomer signs in, and the user name is settled after that. At the
 * end the workspace's records are read to see that the extra field arrived.
 */
import { signIn } from './client';
import { expect, openWorkspace, test } from './fixtures';

test('a newcomer registers, confirms the address, chooses a user name and stands among the rooms', async ({
	client: page,
	context
}) => {
	const workspace = await openWorkspace({
		report: () => {},
		settings: { Accounts_EmailVerification: true, Accounts_CustomFields: '{"Desk":{"required":true}}' }
	});
	await page.getByTestId('new-server-view-input').fill(workspace.url);
	await page.getByTestId('new-server-view-button').click();
	await page.getByTestId('workspace-view-register').click();
	await page.getByTestId('register-view-name').fill('Dana');
	// The workspace takes no blanks in it.
	await page.getByTestId('register-view-username').fill('dana w');
	await page.getByTestId('register-view-email').fill('dana@example.com');
	await page.getByTestId('register-view-password').fill('dana-demo');
	await page.getByTestId('register-view-confirm-password').fill('dana-demo');
	await page.keyboard.press('Enter');
	// Enter in the last password field has moved on to the custom field "Desk", so these keys land
	// there without a locator. The line break at the end sends the form.
	await page.keyboard.type('12\n');
	await expect(page.getByText('Registration succeeded!')).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();

	const mailbox = await context.newPage();
	await mailbox.goto(`${workspace.url}/mailbox`);
	await mailbox.getByRole('link', { name: 'Confirm my address' }).click();
	await expect(mailbox.getByRole('heading')).toHaveText('Your address is confirmed');
	await mailbox.close();

	await page.getByTestId('workspace-view-login').click();
	await signIn(page, 'dana@example.com', 'dana-demo');
	// The name offered is "dana", not the "dana w" typed above, and it is accepted as it stands.
	await expect(page.getByTestId('set-username-view-input')).toHaveValue('dana');
	await page.getByTestId('set-username-view-submit').click();
	await expect(page.getByTestId('rooms-list-view-item-general')).toBeVisible();
	// Custom fields are kept as text, hence '12' and not the number.
	expect(workspace.records.people.named('dana')?.customFields).toEqual({ Desk: '12' });
});
