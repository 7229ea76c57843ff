/*
 * These tests compare what pages show with what the workspace has recorded. Each opens a fresh
 * workspace with two rooms, so counts and orders start from a known state. One follows messages
 * between two signed-in pages. The others disturb `chat.sendMessage` through `workspace.traffic`,
 * which has to be set up before the message is written, and then expect the message exactly once
 * after a reload.
 */
import type { Page } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import { signInAs } from '../workspace/testing/client';
import { openClient, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const members = ['alice', 'bob'];

/**
 * The ages decide the order of the rooms list: "tea" with its 5 minutes stands above "garden" with
 * its 90, until somebody writes in "garden".
 */
const open = () =>
	openWorkspace({
		rooms: [
			{ name: 'garden', members, messages: [{ from: 'bob', text: 'Rain', minutesAgo: 90 }] },
			{ name: 'tea', members, messages: [{ from: 'bob', text: 'Green?', minutesAgo: 5 }] }
		]
	});

/**
 * It looks only inside the open room, so the preview in the rooms list doesn't count as the
 * message.
 */
const message = (page: Page, text: string) => page.getByTestId('room-view-messages').getByText(text, { exact: true });
const composer = (page: Page) => page.getByTestId('message-composer-input');

/**
 * Keys are added to what already stands in the composer: after "Out we", writing " go" sends "Out
 * we go". Waiting for the empty field keeps the next text from being joined to this one.
 */
async function write(page: Page, text: string): Promise<void> {
	await composer(page).pressSequentially(text);
	await page.getByRole('button', { name: 'Send message' }).click();
	await expect(composer(page)).toHaveValue('');
}

/**
 * This reads the workspace's own records instead of the page, so a message that arrived twice
 * would appear twice here, even if the page showed it once.
 */
const written = ({ records }: Workspace, room: string) =>
	records.messages
		.of(records.rooms.named(room)?._id ?? '')
		.filter(({ u }) => u.username === 'alice')
		.map(({ msg }) => msg);

test('two people talk, and each sees at once what the other does', async ({ client: alice, browser }) => {
	const workspace = await open();
	const bob = await (await browser.newContext()).newPage();
	await openClient(bob);
	await Promise.all([signInTo(alice, workspace, 'alice'), signInTo(bob, workspace, 'bob')]);
	await roomRow(alice, 'garden').click();

	// "tea" has to be seen on top first. Otherwise the check after alice's message wouldn't show
	// that "garden" has moved up.
	await expect(bob.getByTestId(/^rooms-list-view-item-/).first()).toContainText('Green?');
	await write(alice, 'Sun at last');
	// A locator is looked up anew at each use, so this means whichever row is on top then, and the
	// click below opens "garden".
	const first = bob.getByTestId(/^rooms-list-view-item-/).first();
	await expect(first).toContainText('alice: Sun at last');
	await expect(first.getByTestId('unread-badge-1')).toBeVisible();

	await first.click();
	await expect(message(bob, 'Sun at last')).toBeVisible();
	// Nothing is sent yet, so alice can only learn of this through the typing notice.
	await composer(bob).pressSequentially('Out we');
	await expect(alice.getByTestId('room-header')).toContainText('bob is typing');
	await write(bob, ' go');
	await expect(message(alice, 'Out we go')).toBeVisible({ timeout: 5000 });
	await expect(alice.getByTestId('room-header')).not.toContainText('is typing', { timeout: 5000 });
	// The sender's own page must not show both the message it put there itself and the one that
	// came back from the workspace.
	await expect(message(bob, 'Out we go')).toHaveCount(1);

	// Bob acts here through a second session outside his page. `say` hands back the ids of message
	// and room, so the update and the deletion both concern this very message.
	const { ask } = await signInAs(workspace, 'bob');
	const { _id: msgId, rid: roomId } = workspace.say('bob', 'garden', 'Tomorow');
	await expect(message(alice, 'Tomorow')).toBeVisible();
	await ask('POST', 'chat.update', { roomId, msgId, text: 'Tomorrow' });
	await expect(message(alice, 'Tomorrow')).toBeVisible({ timeout: 5000 });
	// The new text has to replace the old one, not stand beside it.
	await expect(message(alice, 'Tomorow')).toHaveCount(0);
	await ask('POST', 'chat.delete', { roomId, msgId });
	await expect(message(alice, 'Tomorrow')).toHaveCount(0, { timeout: 5000 });
	await bob.context().close();
});

test('a message written without a connection is kept, and sent when the user says so', async ({ client: page }) => {
	const workspace = await open();
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await message(page, 'Rain').waitFor();
	const warning = page.getByRole('button', { name: 'Show message actions' });

	workspace.traffic.holdNext('chat.sendMessage');
	await write(page, 'Anybody?');
	await expect(page.getByTestId('message-content-Anybody?')).toHaveCSS('opacity', '0.6');
	// Otherwise it is the message's second call that is held.
	await expect.poll(() => workspace.traffic.named('chat.sendMessage')).toHaveLength(1);
	// The order matters: the call has arrived and is held, and only now does the workspace go
	// away, so that the message is left without an answer.
	await workspace.pause();
	// The outage may have been a short one.
	await expect(warning).toBeVisible({ timeout: 15_000 });
	// A reload drops all that the page had in memory, so the message and its warning can only come
	// back from storage.
	await page.reload();
	await roomRow(page, 'garden').click();
	await expect(message(page, 'Anybody?')).toBeVisible();
	await expect(warning).toBeVisible();

	await workspace.resume();
	await expect(composer(page)).toBeVisible();
	await warning.click();
	await page.getByText('Resend').click();
	// The whole list is compared, so a second copy from the first, held call would fail here as
	// well.
	await expect.poll(() => written(workspace, 'garden')).toEqual(['Anybody?']);
	await expect(warning).toBeHidden();
	await expect(page.getByTestId('message-content-Anybody?')).toHaveCSS('opacity', '1');
	await expect(message(page, 'Anybody?')).toHaveCount(1);
});

test('a message whose answer gets lost is there once', async ({ client: page }) => {
	const workspace = await open();
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await message(page, 'Rain').waitFor();

	workspace.traffic.cutOffNext('chat.sendMessage');
	await write(page, 'Lost answer');
	// The page is closed before the workspace has heard of the message.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	await write(page, 'Lost page');
	await expect(page.getByTestId('message-content-Lost page')).toHaveCSS('opacity', '0.6');
	// The reload comes before the release. The other way round, the page could still receive its
	// answer, and this would be an ordinary message.
	await page.reload();
	release();
	await roomRow(page, 'garden').click();
	for (const text of ['Lost answer', 'Lost page']) await expect(message(page, text)).toHaveCount(1);
	await expect(page.getByRole('button', { name: 'Show message actions' })).toBeHidden();
	// One comparison covers three things: both messages arrived, neither did so twice, and they
	// kept the order in which they were written.
	expect(written(workspace, 'garden')).toEqual(['Lost answer', 'Lost page']);
});
