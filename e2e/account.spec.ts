/*
 * Drives one account through the screens of its profile to its deletion, and compares the outcome
 * of each step with the workspace's own records. The steps share one signed-in page and must keep
 * their order, as the deletion leaves no account to change.
 */
import type { Page } from '@playwright/test';
import { signInTo } from './client';
import { expect, test } from './fixtures';

async function openProfile(page: Page): Promise<void> {
	await page.getByTestId('rooms-list-view-sidebar').click();
	const item = page.getByTestId('sidebar-profile');
	// Beside the open room it is a row of the settings.
	const row = page.getByTestId('settings-profile');
	// Whichever of the two the layout has is clicked; with both at once the click would fail as
	// ambiguous.
	await item.or(row).click();
}

test('a new picture and a new address, and at last the end of the account', async ({ client: page, workspace }) => {
	const alice = workspace.records.people.named('alice');
	await signInTo(page, workspace, 'alice');
	await openProfile(page);

	await page.getByTestId('avatar-edit-button').click();
	// Waiting begins before the click, or the event could pass unheard; the same goes for the
	// picture's request below.
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('change-avatar-view-upload-image').click();
	await (await choosing).setFiles('workspace/media/night-ride.jpg');
	await page.getByRole('button', { name: 'Choose' }).click();
	const picture = page.waitForRequest(/avatar\/.*etag=/);
	await page.getByTestId('change-avatar-view-submit').click();
	await expect(page.getByTestId('profile-view-avatar')).toBeVisible();
	await picture;
	expect(alice?.avatar).toMatchObject({ type: 'image/jpeg' });

	await page.getByTestId('profile-view-email').fill('alice@new.example');
	await page.getByTestId('profile-view-submit').click();
	await page.getByTestId('profile-view-enter-password-sheet-input').fill('alice-demo');
	await page.keyboard.press('Enter');
	await expect(page.getByText('Profile saved successfully!')).toBeVisible();
	expect(alice?.emails).toMatchObject([{ address: 'alice@new.example' }]);

	await page.getByTestId('profile-view-delete-my-account').click();
	await page.getByTestId('profile-view-delete-account-sheet-input').fill('alice-demo');
	await page.keyboard.press('Enter');
	await page.getByRole('button', { name: 'Yes, delete' }).click();
	await expect(page.getByTestId('new-server-view-input')).toBeVisible();
	// Looked up anew, because the object held in `alice` outlives its removal from the records.
	expect(workspace.records.people.named('alice')).toBeUndefined();
});
