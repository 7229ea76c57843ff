import type { Page } from '@playwright/test';
import { followLink, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const input = (page: Page) => page.getByTestId('message-composer-input');

test('names are completed by keyboard and by touch, among a hundred thousand people', async ({ client: page }) => {
	const workspace = await openWorkspace({ crowd: 100_000 });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	await input(page).pressSequentially('Ask @kenji.ber');
	const people = page.getByRole('option', { name: /^Kenji Berg/ });
	await expect(people).toHaveCount(5);
	await page.keyboard.press('ArrowDown');
	const label = await page.getByRole('option', { selected: true }).getAttribute('aria-label');
	const username = label?.split(' ').at(-1);
	await page.keyboard.press('Tab');
	await expect(input(page)).toHaveValue(`Ask @${username} `);
	await input(page).pressSequentially('in #gene');
	await page.getByTestId('autocomplete-item-general').tap();
	await expect(input(page)).toHaveValue(`Ask @${username} in #general `);
	await expect(input(page)).toBeFocused();

	// Such a text comes from a menu or a microphone, without any key.
	await page.keyboard.insertText('and @ju');
	await page.getByRole('option', { name: /^Jun/ }).click();
	await expect(input(page)).toHaveValue(/and @jun $/);
	// Pressed twice, the button that sends is followed by the one that records.
	await page.getByTestId('message-composer-send').dblclick();
	await expect(input(page)).toHaveValue('');
	await expect(page.getByRole('alertdialog')).toHaveCount(0);
});

test('a room and its thread keep a draft each, with its quotes, over a reload', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'general').click();
	await page.getByText('Good morning, everybody!').click({ button: 'right' });
	await page.getByText('Quote', { exact: true }).click();
	await input(page).fill('for the room');
	await page.getByRole('button', { name: 'View thread' }).click();
	const reply = page.getByTestId('message-composer-input-thread');
	await reply.fill('for the thread');
	await page.reload();

	await roomRow(page, 'general').click();
	await expect(input(page)).toHaveValue('for the room');
	await expect(page.getByTestId(/^composer-quote-(?!remove)/)).toContainText('Good morning, everybody!');
	await page.getByRole('button', { name: 'View thread' }).click();
	await expect(reply).toHaveValue('for the thread');
});

test('what was picked, changed or said waits in its room, and what is sent goes whole when its room is left at once', async ({
	client: page
}) => {
	const workspace = await openWorkspace({
		rooms: ['garden', 'kitchen', 'cellar'].map(name => ({
			_id: name,
			name,
			members: ['bob', 'alice'],
			messages: [{ _id: `in ${name}`, from: 'alice', text: 'I do', minutesAgo: 8 }]
		}))
	});
	const field = input(page).filter({ visible: true });
	const press = (name: string) => page.getByRole('button', { name }).filter({ visible: true }).click();
	const isWide = (page.viewportSize()?.width ?? 0) > 700;
	async function goTo(room: string): Promise<void> {
		if (!isWide) await press('Back');
		await roomRow(page, room).click();
		await expect(page.getByTestId(`room-view-title-${room}`).filter({ visible: true })).toBeVisible();
	}
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await field.fill('Look');
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Choose file').click();
	await (await choosing).setFiles({ name: 'seed.txt', mimeType: 'text/plain', buffer: Buffer.from('seed') });
	const file = page.getByRole('button', { name: /^seed.txt/ });
	await expect(file).toBeVisible();

	await goTo('kitchen');
	await expect(file).toBeHidden();
	await page.getByText('I do', { exact: true }).filter({ visible: true }).click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	await page.keyboard.type(' it');

	await goTo('cellar');
	await press('Record audio message');
	await page.waitForTimeout(1000);
	await goTo('kitchen');
	await expect(field).toHaveValue('I do it');
	await goTo('cellar');
	await press('Send audio message');
	await expect.poll(() => workspace.records.messages.of('cellar').at(-1)?.file).toBeTruthy();

	await goTo('garden');
	await expect(file).toBeVisible();
	// The room's own screen is replaced by another one of the same room.
	await page.getByTestId('room-view-title-garden').filter({ visible: true }).click();
	await expect(page.getByTestId('room-actions-members')).toBeVisible();
	await followLink(page, `room?${new URLSearchParams({ host: workspace.url, path: 'channel/garden' })}`);
	await expect(page.getByTestId('room-actions-members')).toBeHidden();
	await expect(file).toBeVisible();
	await page.getByTestId('message-composer-send').evaluate((send: HTMLElement) => {
		const seen = [...document.querySelectorAll<HTMLElement>('[aria-label="Back"]')].filter(one =>
			one.checkVisibility()
		);
		const other = document.querySelector<HTMLElement>('[data-testid="rooms-list-view-item-kitchen"]');
		send.click();
		(seen.at(-1) ?? other)?.click();
	});
	const last = () => workspace.records.messages.of('garden').at(-1);
	await expect.poll(() => [last()?.msg, last()?.file?.name]).toEqual(['Look', 'seed.txt']);
});
