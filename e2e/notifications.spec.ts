import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const room = { _id: 'tea', name: 'tea', members: ['bob', 'alice'] };

test('a message in another workspace shows over the one in use, and leads there', async ({ client: page }) => {
	const first = await openWorkspace({ rooms: [room] });
	const second = await openWorkspace({ rooms: [{ ...room, name: 'coffee' }] });
	await signInTo(page, first, 'alice');
	await roomRow(page, 'tea').waitFor();
	await page.getByTestId('rooms-list-header-servers-list-button').click();
	await page.getByTestId('rooms-list-header-server-add').click();
	await signInTo(page, second, 'alice');
	await roomRow(page, 'coffee').click();
	await expect.poll(() => first.traffic.named('UserPresence:away').length).toBeGreaterThan(0);

	second.say('bob', 'tea', 'Beans are here, @alice');
	await expect(page.getByText('Beans are here').last()).toBeVisible();
	await expect(page.getByTestId(/^in-app-notification/)).toHaveCount(0);

	first.say('bob', 'tea', 'Kettle on, @alice');
	await page.getByRole('button', { name: /Kettle on/ }).click();
	const messages = page.getByTestId('room-view-messages');
	await expect(messages.getByText('Kettle on')).toBeVisible();
	first.say('bob', 'tea', 'With sugar?');
	await expect(messages.getByText('With sugar?')).toBeVisible();
});
