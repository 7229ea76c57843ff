/*
 * Three browser tests follow a message from the moment bob says it in the workspace until the
 * client has told alice of it and counts it as read. They speak through the workspace's own say,
 * so no second browser is needed, and look at two sides: what the page shows, and the unread count
 * the workspace holds for alice. That count changes after the client reports back, so a fall to
 * zero is polled for. Most waits between the steps settle one state before the next message is
 * sent.
 */
import type { Workspace } from '../workspace/startWorkspace';
import { followLink, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const room = { _id: 'tea', name: 'tea', members: ['bob', 'alice'] };

/**
 * Gives undefined when alice or her subscription is missing, so a check for 0 can't pass just
 * because the room was never joined.
 */
function unreadIn({ records }: Workspace): number | undefined {
	const alice = records.people.named('alice');
	return alice && records.rooms.subscription(alice, 'tea')?.unread;
}

test('a message in another workspace shows over the one in use, and leads there', async ({ client: page }) => {
	const first = await openWorkspace({ rooms: [room] });
	// Just the name differs. Both rooms keep the id "tea", so the workspace alone tells them
	// apart, and "tea" below means the coffee room wherever the second workspace is spoken to.
	const second = await openWorkspace({ rooms: [{ ...room, name: 'coffee' }] });
	await signInTo(page, first, 'alice');
	await roomRow(page, 'tea').waitFor();
	await page.getByTestId('rooms-list-header-servers-list-button').click();
	await page.getByTestId('rooms-list-header-server-add').click();
	await signInTo(page, second, 'alice');
	await roomRow(page, 'coffee').click();
	// The first workspace has to have heard that alice is away before bob speaks, or the messages
	// could come in the middle of the switch.
	await expect.poll(() => first.traffic.named('UserPresence:away').length).toBeGreaterThan(0);

	second.say('bob', 'tea', 'Beans are here, @alice');
	await expect(page.getByText('Beans are here').last()).toBeVisible();
	// Zero banners would also be found before the message is there, so this comes after its text
	// is visible.
	await expect(page.getByTestId(/^in-app-notification/)).toHaveCount(0);

	first.say('bob', 'tea', 'Kettle on, @alice');
	await page.getByRole('button', { name: /Kettle on/ }).click();
	const messages = page.getByTestId('room-view-messages');
	await expect(messages.getByText('Kettle on')).toBeVisible();
	// Without a mention, and said after the switch: it shows that the room goes on receiving, not
	// just that its history was loaded once.
	first.say('bob', 'tea', 'With sugar?');
	await expect(messages.getByText('With sugar?')).toBeVisible();

	// People look at it for a moment, and what they have read counts as read wherever they go.
	await page.waitForTimeout(1000);
	await followLink(page, `room?host=${encodeURIComponent(second.url)}&rid=tea&path=channel/coffee`);
	await expect(messages.getByText('Beans are here')).toBeVisible();
	await expect.poll(() => unreadIn(first)).toBe(0);
});

test('a mention behind an open thread is told of, and a link leads to it past all that came since', async ({
	client: page
}) => {
	const messages = [{ _id: 'head', from: 'bob', text: 'Which tea?', replies: [{ from: 'bob', text: 'Green?' }] }];
	const workspace = await openWorkspace({
		rooms: [
			{ ...room, messages },
			{ ...room, _id: 'cake', name: 'cake' }
		]
	});
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'tea').click();
	// The thread now covers the room, so the next message, said in the room itself, comes in
	// behind it.
	await page.getByText('View thread').first().click();
	await expect(page.getByText('Green?')).toBeVisible();
	workspace.say('bob', 'tea', 'Kettle on, @alice');
	await page.getByRole('button', { name: /Kettle on/ }).click();
	// Waits for the zero before the room is left, so that reading is over when the client goes on
	// to the other room.
	await expect.poll(() => unreadIn(workspace)).toBe(0);

	const link = `room?host=${encodeURIComponent(workspace.url)}`;
	await followLink(page, `${link}&rid=cake&path=channel/cake`);
	await expect(page.getByTestId('room-view-title-cake')).toBeVisible();
	const { _id } = workspace.say('bob', 'tea', 'Beans are here, @alice');
	// "Bean 0" to "Bean 119" follow, which makes the linked message the 121st from the end, far
	// above what a room shows when it opens at its newest.
	for (let count = 0; count < 120; count++) workspace.say('bob', 'tea', `Bean ${count}`);
	await followLink(page, `${link}&rid=tea&messageId=${_id}&path=channel/tea`);
	await expect(page.getByTestId('room-view-messages').getByText('Beans are here')).toBeInViewport();
});

test('what comes in while older messages are read is told of, and stays unread until it can be seen', async ({
	client: page
}) => {
	const messages = Array.from({ length: 60 }, (_, line) => ({ from: 'bob', text: `Line ${line}` }));
	const workspace = await openWorkspace({ rooms: [{ ...room, messages }] });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'tea').click();
	const list = page.getByTestId('room-view-messages');
	await expect(list.getByText('Line 59')).toBeInViewport();
	// One that reaches the workspace late would take along what comes in next.
	await expect.poll(() => workspace.traffic.named('subscriptions.read')).not.toHaveLength(0);

	// A touch that hardly moves the list doesn't part its reader from what is new.
	await list.hover();
	// 50 pixels up is less than what counts as leaving the end: the next message must still come
	// into sight and be read.
	await page.mouse.wheel(0, -50);
	workspace.say('bob', 'tea', 'Kettle on, @alice');
	await expect(list.getByText('Kettle on')).toBeInViewport();
	await expect.poll(() => unreadIn(workspace)).toBe(0);

	await page.mouse.wheel(0, -600);
	await expect(page.getByTestId('nav-jump-to-bottom')).toBeVisible();
	workspace.say('bob', 'tea', 'Beans are here, @alice');
	// The room's name at the start sets the banner apart from the same text in the list.
	const banner = page.getByRole('button', { name: /^tea: .*Beans are here/ });
	await expect(banner).toBeVisible();
	// Longer than it takes to read what is seen.
	await page.waitForTimeout(1000);
	// Read once, after the wait. A poll would be content with a 1 that falls to 0 a moment later.
	expect(unreadIn(workspace)).toBe(1);
	await banner.click();
	await expect(list.getByText('Beans are here')).toBeInViewport();
	await expect.poll(() => unreadIn(workspace)).toBe(0);
});
