import type { Page } from '@playwright/test';
import { manyRooms } from '../workspace/records/large';
import { placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const rows = (page: Page) => page.getByTestId(/^rooms-list-view-item-/);

test('the list follows what happens in the rooms', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'writing-guide').waitFor();
	workspace.say('bob', 'writing-guide', 'Has *anybody* read this?');
	await expect(rows(page).first()).toContainText('bob: Has anybody read this?');
	await expect(rows(page).first().getByTestId('unread-badge-1')).toBeVisible();
	await expect(roomRow(page, 'writing-guide')).toHaveCount(1);
});

test('a swipe marks a room as read or hides it', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await expect(roomRow(page, 'design').getByTestId('unread-badge-1')).toBeVisible();
	const { x, y, width } = await placeOf(roomRow(page, 'design'));
	const swipe = async (from: number, distance: number) => {
		await page.mouse.move(from, y + 30);
		await page.mouse.down();
		await page.mouse.move(from + distance, y + 30, { steps: 10 });
		await page.mouse.up();
	};
	await swipe(x + 20, 230);
	await expect(roomRow(page, 'design').getByTestId('unread-badge-1')).toHaveCount(0);
	await swipe(x + width - 20, -230);
	await expect(roomRow(page, 'design')).toHaveCount(0);
	await page.reload();
	await roomRow(page, 'general').waitFor();
	await expect(roomRow(page, 'design')).toHaveCount(0);
});

test('the title leads to the other workspaces', async ({ client: page, workspace }) => {
	const other = await openWorkspace({ settings: { Site_Name: 'Elsewhere' } });
	const title = page.getByTestId('rooms-list-header-servers-list-button');
	await signInTo(page, workspace, 'alice');
	await title.click();
	await page.getByTestId('rooms-list-header-server-add').click();
	await signInTo(page, other, 'bob');
	await expect(title).toContainText('Elsewhere');
	other.say('alice', 'general', 'Only here');
	await expect(rows(page).first()).toContainText('alice: Only here');

	await title.click();
	const row = page.getByTestId(`server-item-${workspace.url}`);
	const { x: usual } = await placeOf(row);
	await row.focus();
	// Past its delete button, sooner than that has slid into view.
	for (const key of ['Tab', 'Tab']) await page.keyboard.press(key);
	await expect.poll(async () => (await placeOf(row)).x).toBe(usual);
	await row.click();
	await expect(title).toContainText('Demo workspace');
	await expect(roomRow(page, 'general')).toBeVisible();
	await expect(roomRow(page, 'general')).not.toContainText('Only here');
});

test('the list is where it was when a room is opened in the middle of scrolling', async ({ client: page }, {
	project
}) => {
	test.skip(project.name === 'tablet', 'The list stays beside the room.');
	const large = await openWorkspace({ rooms: manyRooms(300, ['alice', 'bob']) });
	await signInTo(page, large, 'alice');
	await roomRow(page, 'project-0040').scrollIntoViewIfNeeded();
	await expect(roomRow(page, 'project-0060')).toBeAttached();
	await roomRow(page, 'project-0060').evaluate((element: HTMLElement) => {
		element.scrollIntoView();
		element.click();
	});
	await page.getByTestId('room-view').waitFor();
	// The covered list learns late that the scrolling has ended, and only then draws other rows.
	await page.waitForTimeout(1000);
	await page.getByTestId('header-back').click();
	await expect(roomRow(page, 'project-0060')).toBeInViewport();
	await expect(roomRow(page, 'project-0065')).toBeInViewport();
});

test('a room in sight that becomes the newest leaves the list where it is', async ({ client: page }) => {
	const large = await openWorkspace({ rooms: manyRooms(100, ['alice', 'bob']) });
	await signInTo(page, large, 'alice');
	await roomRow(page, 'project-0012').scrollIntoViewIfNeeded();
	await roomRow(page, 'project-0030').scrollIntoViewIfNeeded();
	large.say('bob', 'project-0028', 'Anybody here?');
	await expect(roomRow(page, 'project-0028')).not.toBeInViewport();
	await expect(roomRow(page, 'project-0029')).toBeInViewport();
});
