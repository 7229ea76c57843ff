/*
 * Drives the list of rooms through new messages, swipes, threads, a change of workspace and
 * scrolling. Changes come either from the page, by mouse and keyboard, or from the workspace,
 * which lets somebody say something, and the tests then wait for the rows to follow. Where a row
 * alone could mislead, the workspace's own records are asked.
 */
import type { Locator, Page } from '@playwright/test';
import { manyRooms } from '../workspace/records/large';
import { named } from '../workspace/records/seeding';
import { placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const rows = (page: Page) => page.getByTestId(/^rooms-list-view-item-/);

test('the list follows what happens in the rooms', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'writing-guide').waitFor();
	// The asterisks are markup, and the row has to show the words without them, after the sender's
	// name.
	workspace.say('bob', 'writing-guide', 'Has *anybody* read this?');
	await expect(rows(page).first()).toContainText('bob: Has anybody read this?');
	await expect(rows(page).first().getByTestId('unread-badge-1')).toBeVisible();
	// A room that moves to the top must not leave its old row behind.
	await expect(roomRow(page, 'writing-guide')).toHaveCount(1);
});

/** To the right, or with a negative distance to the left. */
async function swipe(row: Locator, distance: number): Promise<void> {
	const { x, y, width } = await placeOf(row);
	// Starts 20 px inside the edge that the pointer moves away from. In a row at x 0 that is 390
	// wide, a distance of 230 leads from 20 to 250, and -230 from 370 to 140.
	const from = distance > 0 ? x + 20 : x + width - 20;
	const { mouse } = row.page();
	await mouse.move(from, y + 30);
	await mouse.down();
	await mouse.move(from + distance, y + 30, { steps: 10 });
	await mouse.up();
}

test('a swipe marks a room as read or hides it', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await expect(roomRow(page, 'design').getByTestId('unread-badge-1')).toBeVisible();
	await swipe(roomRow(page, 'design'), 230);
	await expect(roomRow(page, 'design').getByTestId('unread-badge-1')).toHaveCount(0);
	await swipe(roomRow(page, 'design'), -230);
	await expect(roomRow(page, 'design')).toHaveCount(0);
	await page.reload();
	// An empty page has no row for the hidden room either, so another row has to be there before
	// the count means anything.
	await roomRow(page, 'general').waitFor();
	await expect(roomRow(page, 'design')).toHaveCount(0);
});

test('the row of the open room leads back from a thread, and reads what was marked as unread', async ({
	client: page
}, { project }) => {
	test.skip(project.name === 'phone', 'Nothing lies beside the open room');
	const messages = [
		{ from: 'bob', text: 'Which tea?', replies: [{ from: 'bob', text: 'Green?' }] },
		{ from: 'bob', text: 'With milk' }
	];
	const workspace = await openWorkspace({ rooms: [{ _id: 'tea', name: 'tea', members: ['alice', 'bob'], messages }] });
	// Asks the records of the workspace, so a change counts only once it has arrived there.
	// Without a subscription this is undefined, which matches neither true nor false.
	const isUnread = () => workspace.records.rooms.subscription(named(workspace.records, 'alice'), 'tea')?.alert;
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'tea').click();
	await page.getByText('View thread').first().click();
	await expect(page.getByPlaceholder('Add thread reply')).toBeVisible();
	// The same swipe marks an unread room as read, so the room has to be read before the swipe can
	// mark it as unread.
	await expect.poll(isUnread).toBe(false);
	await swipe(roomRow(page, 'tea'), 230);
	await expect.poll(isUnread).toBe(true);
	await roomRow(page, 'tea').click();
	await expect(page.getByTestId('room-view-title-tea')).toBeVisible();
	await expect.poll(isUnread).toBe(false);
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
	// The usual place is taken before the focus moves, to compare with where the row comes to
	// rest.
	const { x: usual } = await placeOf(row);
	await row.focus();
	// Past its delete button, sooner than that has slid into view.
	for (const key of ['Tab', 'Tab']) await page.keyboard.press(key);
	await expect.poll(async () => (await placeOf(row)).x).toBe(usual);
	await row.click();
	await expect(title).toContainText('Demo workspace');
	await expect(roomRow(page, 'general')).toBeVisible();
	// Both workspaces have a room of this name, so a message that got into the wrong list would
	// show here.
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
	// Scrolling and clicking in one call leaves no time for a scroll event to be handled in
	// between.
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
	// A locator finds only rows that are in the document, so a stop at row 12 brings the list
	// closer to row 30 first.
	await roomRow(page, 'project-0012').scrollIntoViewIfNeeded();
	await roomRow(page, 'project-0030').scrollIntoViewIfNeeded();
	large.say('bob', 'project-0028', 'Anybody here?');
	// Its row has gone to the top, out of sight, while its neighbour stays where it was.
	await expect(roomRow(page, 'project-0028')).not.toBeInViewport();
	await expect(roomRow(page, 'project-0029')).toBeInViewport();
});
