import { historyId, longHistory } from '../workspace/records/large';
import { roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

test('what is found in a room, and in its threads, shows where it was said', async ({ client: page }) => {
	const messages = longHistory(300, ['alice', 'bob']);
	const workspace = await openWorkspace({
		rooms: [{ _id: 'garden', name: 'garden', members: ['alice', 'bob'], messages }]
	});
	workspace.say('bob', 'garden', 'In the shed', { tmid: historyId(7) });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const search = async (text: string, found: RegExp) => {
		await page.getByTestId('room-view-search').filter({ visible: true }).click();
		await page.getByTestId('search-message-view-input').fill(text);
		await page.getByTestId('search-messages-view').getByText(found).click();
		await expect(page.getByTestId('search-messages-view')).toBeHidden();
	};
	const shown = page.getByTestId('room-view').filter({ visible: true });

	await search('12: ', /^12: /);
	await expect(shown.getByText(/^12: /)).toBeInViewport();
	await search('the shed', /^In the shed/);
	await expect(page.getByTestId(/^room-view-title-7: /)).toBeVisible();
	await expect(shown.getByText('In the shed')).toBeInViewport();
	await page.getByTestId('header-back').filter({ visible: true }).click();

	await page.getByTestId('room-view-header-threads').filter({ visible: true }).click();
	await page.getByTestId(/^thread-messages-view-7: /).click();
	await expect(page.getByTestId(/^room-view-title-7: /)).toBeVisible();
});
