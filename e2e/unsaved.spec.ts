import type { Page } from '@playwright/test';
import { followLink, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/** What is typed into a form stays until its user agrees to lose it, whatever leads away. */

/** Each opens a form, and gives the field to write in. */
const forms: Record<string, (page: Page) => Promise<string>> = {
	async "an app's form"(page) {
		await roomRow(page, 'design').click();
		await page.getByTestId('message-composer-input').fill('/repair');
		await page.getByTestId('message-composer-send').click();
		return 'input-name';
	},
	async 'the settings of a room'(page) {
		await roomRow(page, 'design').click();
		await page.getByTestId('room-view-title-design').click();
		await page.getByTestId('room-actions-info').click();
		await page.getByTestId('room-info-view-edit-button').click();
		return 'room-info-edit-view-topic';
	},
	async 'a new channel'(page) {
		await page.getByTestId('rooms-list-view-create-channel').click();
		await page.getByTestId('new-message-view-create-channel').click();
		await page.getByTestId('selected-users-view-submit').click();
		return 'create-channel-name';
	}
};

for (const [name, open] of Object.entries(forms))
	test(`neither a link nor a share nor a reload takes the words typed into ${name}`, async ({
		client: page,
		workspace
	}) => {
		const other = await openWorkspace();
		await signInTo(page, workspace, 'alice');
		const field = page.getByTestId(await open(page)).filter({ visible: true });
		await field.fill('Tulips');

		const question = page.getByRole('alertdialog', { name: 'Discard changes?' });
		const room = (url: string) => `room?${new URLSearchParams({ host: url, path: 'channel/general' })}`;
		for (const link of [room(workspace.url), 'shareextension?text=Look', room(other.url)]) {
			await followLink(page, link);
			await question.getByRole('button', { name: 'Cancel' }).click();
			await expect(field).toHaveValue('Tulips');
		}
		page.once('dialog', question => question.dismiss());
		await page.evaluate(() => location.reload());
		await expect(field).toHaveValue('Tulips');
		await followLink(page, 'shareextension?text=Look');
		await question.getByRole('button', { name: 'Discard' }).click();
		await expect(page.getByTestId('share-list-view')).toBeVisible();
	});

test('neither a share nor a link takes a picked file or a correction without a question', async ({
	client: page,
	workspace
}) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'design').click();
	const stay = async () => {
		const room = `room?${new URLSearchParams({ host: workspace.url, path: 'channel/general' })}`;
		for (const link of ['shareextension?text=Look', room]) {
			await followLink(page, link);
			await page.getByRole('alertdialog', { name: 'Discard changes?' }).getByRole('button', { name: 'Cancel' }).click();
		}
	};
	const field = page.getByTestId('message-composer-input');
	await field.fill('I water the plants');
	await page.getByTestId('message-composer-send').click();
	await page.getByText('I water the plants').filter({ visible: true }).last().click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	await expect(field).toHaveValue('I water the plants');
	await field.fill('I water the roses');
	await stay();
	await expect(field).toHaveValue('I water the roses');
	await page.getByTestId('message-composer-cancel-edit').click();

	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Choose file').click();
	await (await choosing).setFiles({ name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Tulips') });
	const file = page.getByTestId(/^message-composer-attachment-/);
	await expect(file).toBeVisible();
	await stay();
	await expect(file).toBeVisible();
});

test('the profile keeps what is typed while its user looks at a room', async ({ client: page, workspace }) => {
	test.skip((page.viewportSize()?.width ?? 0) > 700, 'Beside an open room the profile is a sheet, which asks.');
	await signInTo(page, workspace, 'alice');
	const openProfile = async () => {
		await page.getByTestId('rooms-list-view-sidebar').click();
		await page.getByTestId('sidebar-profile').click();
	};
	await openProfile();
	await page.getByTestId('profile-view-nickname').fill('Tulips');
	await page.getByTestId('profile-view-open-sidebar').click();
	await page.getByTestId('sidebar-chats').click();
	await roomRow(page, 'design').click();
	await expect(page.getByTestId('room-view')).toBeVisible();
	await page.goBack();
	await openProfile();
	await expect(page.getByTestId('profile-view-nickname')).toHaveValue('Tulips');
});

test('what is being written in a thread can be copied when its room is lost', async ({ client: page }) => {
	const messages = [{ _id: 'mine', from: 'alice', text: 'I water the plants' }];
	const workspace = await openWorkspace({
		rooms: [{ _id: 'garden', name: 'garden', members: ['alice', 'bob'], messages }]
	});
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await page.getByText('I water the plants').filter({ visible: true }).last().click({ button: 'right' });
	await page.getByText('Reply in thread').click();
	const composer = page.getByTestId('message-composer-input-thread');
	await composer.fill('Not the roses');

	const { people, rooms } = workspace.records;
	const alice = people.named('alice');
	const garden = rooms.find('garden');
	if (alice && garden) rooms.leave(garden, alice);
	await expect(page.getByText('You were removed from garden')).toBeVisible();
	await expect(page.getByRole('button', { name: 'Copy my text' })).toBeVisible();
});
