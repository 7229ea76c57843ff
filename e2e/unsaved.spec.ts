/*
 * Checks that words, files and recordings which are not yet sent or saved survive links, shares,
 * reloads, a second tab and lost rooms, or are at least offered for copying. One group of tests
 * runs the same steps over several forms, each opened by a function that returns the test id of
 * its field. The others leave something unfinished in a room, a thread or the profile, lead the
 * user away by different routes, and look for it on the return. Dialogs of the app are answered by
 * clicks, while the browser's own question before a reload has to be caught as an event.
 */
import type { Page } from '@playwright/test';
import { RootEnum } from '../app/store/enums';
import type { Workspace } from '../workspace/startWorkspace';
import { signInAs } from '../workspace/testing/client';
import { followLink, openClient, roomRow, showRoot, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/** What is typed into a form stays until its user agrees to lose it, whatever leads away. */

/** Each opens a form, and gives the field to write in. */
const forms: Record<string, (page: Page) => Promise<string>> = {
	// Sending the command makes the app open its form, so nothing is left to be clicked before the
	// field shows.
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
		// The people are skipped: submitting the empty choice leads straight to the name of the
		// channel.
		await page.getByTestId('new-message-view-create-channel').click();
		await page.getByTestId('selected-users-view-submit').click();
		return 'create-channel-name';
	}
};

// Registers one test for each form, so a failure names the form that lost its words.
for (const [name, open] of Object.entries(forms))
	test(`neither a link nor a share nor a reload takes the words typed into ${name}`, async ({
		client: page,
		workspace
	}) => {
		// A second workspace in which alice is not signed in. A link to it leads further away than
		// one within her own, and has to ask all the same.
		const other = await openWorkspace();
		await signInTo(page, workspace, 'alice');
		// Screens that lie beneath the current one can stay in the document, so only the visible
		// field counts.
		const field = page.getByTestId(await open(page)).filter({ visible: true });
		await field.fill('Tulips');

		const question = page.getByRole('alertdialog', { name: 'Discard changes?' });
		const room = (url: string) => `room?${new URLSearchParams({ host: url, path: 'channel/general' })}`;
		// A room in the same workspace, a share and a room in another workspace each ask once, and
		// each Cancel must leave the field as it was.
		for (const link of [room(workspace.url), 'shareextension?text=Look', room(other.url)]) {
			await followLink(page, link);
			await question.getByRole('button', { name: 'Cancel' }).click();
			await expect(field).toHaveValue('Tulips');
		}
		// The listener has to be there before the reload starts. Dismissing the browser's question
		// keeps the page, and the words with it.
		page.once('dialog', question => question.dismiss());
		await page.evaluate(() => location.reload());
		await expect(field).toHaveValue('Tulips');
		// The same link as before, now accepted: only after Discard may it lead on to the share
		// list.
		await followLink(page, 'shareextension?text=Look');
		await question.getByRole('button', { name: 'Discard' }).click();
		await expect(page.getByTestId('share-list-view')).toBeVisible();
	});

test('what stands in a form when the app is ended out of sight can be copied at the next start', async ({
	client: page,
	workspace
}) => {
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'design').click();
	await page.getByTestId('message-composer-input').fill('/repair');
	await page.getByTestId('message-composer-send').click();
	await page.getByTestId('input-fault').fill('It hums');
	// Closing a page this way doesn't ask as a reload does, so the form gets no chance to keep its
	// user there.
	await page.close();
	// A page in the same context shares the storage of the closed one, as the next start of the
	// app would.
	const next = await page.context().newPage();
	await openClient(next);
	await expect(next.getByRole('alertdialog')).toContainText('It hums');
	await next.getByRole('button', { name: 'Copy my text' }).click();
	// Once the text has been copied it must not be offered again at every start.
	await next.reload();
	await expect(roomRow(next, 'design')).toBeVisible();
	await expect(next.getByRole('alertdialog')).toBeHidden();
});

test('a correction, a picked file and a recording wait in their rooms, whatever leads away', async ({
	client: page
}) => {
	// Each name serves as id and as name of a room, so records can be looked up by the word that
	// the test uses. Alice is the author of the message, which lets her edit it.
	const open = (names: readonly string[]) =>
		openWorkspace({
			rooms: names.map(name => ({
				_id: name,
				name,
				members: ['bob', 'alice'],
				messages: [{ from: 'alice', text: `I water the ${name}` }]
			}))
		});
	const workspace = await open(['garden', 'kitchen', 'cellar']);
	const other = await open(['office']);
	await signInTo(page, other, 'alice');
	await expect(roomRow(page, 'office')).toBeVisible();
	// Leaves the first workspace signed in and shows the screens before sign-in, where the second
	// one can be added.
	await showRoot(page, RootEnum.ROOT_OUTSIDE);
	await signInTo(page, workspace, 'alice');
	const field = page.getByTestId('message-composer-input').filter({ visible: true });
	// Goes by a link that names the host, so the same helper moves between rooms and between
	// workspaces. It waits for the title, because a step taken too early would still meet the
	// former room.
	const leadTo = async ({ url }: Workspace, room: string) => {
		await followLink(page, `room?${new URLSearchParams({ host: url, path: `channel/${room}` })}`);
		await expect(page.getByTestId(`room-view-title-${room}`).filter({ visible: true })).toBeVisible();
	};

	// Tries to reload and insists on being asked: without a dialog the wait fails. The evaluate is
	// not awaited, since it can't settle while the question is open, and the dismissal comes only
	// afterwards.
	const reload = async () => {
		const asked = page.waitForEvent('dialog');
		void page.evaluate(() => location.reload());
		await (await asked).dismiss();
	};

	await roomRow(page, 'garden').click();
	await page.getByText('I water the garden').filter({ visible: true }).last().click({ button: 'right' });
	await page.getByTestId('message-actions-edit').click();
	await expect(field).toHaveValue('I water the garden');
	await field.fill('I water the roses');
	// The changed message alone is reason enough for the browser to ask.
	await reload();

	await leadTo(workspace, 'kitchen');
	const choosing = page.waitForEvent('filechooser');
	await page.getByTestId('message-composer-actions').click();
	await page.getByText('Choose file').click();
	// The file is made in memory, so its name and content stand here and no sample is needed.
	await (await choosing).setFiles({ name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Tulips') });
	const file = page.getByRole('button', { name: /^plan.txt/ }).filter({ visible: true });
	await expect(file).toBeVisible();

	await leadTo(workspace, 'cellar');
	// The file belongs to the kitchen and must not show up in the composer of another room.
	await expect(file).toBeHidden();
	// Nothing is unfinished in the cellar itself, so the question has to come from what waits in
	// the other two rooms.
	await reload();
	const tab = await page.context().newPage();
	await tab.goto('/');
	// Taking the app over in another tab would end it in this one, so that asks as well.
	await tab.getByTestId('other-tab-view-use-here').click();
	await tab.getByRole('alertdialog', { name: 'Discard changes?' }).getByRole('button', { name: 'Cancel' }).click();
	await tab.close();
	await page.getByTestId('message-composer-send-audio').click();
	// Waits until the recording really runs, so there is something to lose on the way through the
	// share and the other workspace.
	await expect(page.getByText('00:01')).toBeVisible();
	await followLink(page, 'shareextension?text=Look');
	await page.getByTestId('share-extension-close').click();
	await leadTo(other, 'office');
	await leadTo(workspace, 'cellar');
	await page.getByRole('button', { name: 'Send audio message' }).click();
	// Any file in the last message will do, as the name of a recording is not known here.
	await expect.poll(() => workspace.records.messages.of('cellar').at(-1)?.file).toBeTruthy();

	await leadTo(workspace, 'kitchen');
	await expect(file).toBeVisible();
	await page.getByTestId('message-composer-send').click();
	await expect.poll(() => workspace.records.messages.of('kitchen').at(-1)?.file?.name).toBe('plan.txt');
	await leadTo(workspace, 'garden');
	await expect(field).toHaveValue('I water the roses');
	await page.getByTestId('message-composer-send').click();
	await expect.poll(() => workspace.records.messages.of('garden').at(-1)?.msg).toBe('I water the roses');
});

test('the profile keeps what is typed while its user looks at a room', async ({ client: page, workspace }) => {
	// Without a known viewport the width counts as 0, and the test runs.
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
	// Leads from the room back to the list, from which the profile is opened a second time rather
	// than returned to.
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
	// Removes alice in the workspace's records while her reply is still in the composer of the
	// thread.
	if (alice && garden) rooms.leave(garden, alice);
	await expect(page.getByText('You were removed from garden')).toBeVisible();
	await expect(page.getByRole('button', { name: 'Copy my text' })).toBeVisible();
});

test('what waits in a thread is given back when somebody deletes its first message', async ({ client: page }) => {
	// The reply makes the message the head of a thread, and without it there would be no button to
	// view one.
	const replies = [{ from: 'alice', text: 'I do' }];
	const messages = [{ _id: 'head', from: 'bob', text: 'Who waters the plants?', replies }];
	const workspace = await openWorkspace({
		rooms: [
			{ _id: 'garden', name: 'garden', members: ['alice', 'bob'], messages },
			{ _id: 'shed', name: 'shed', members: ['alice'] }
		]
	});
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await page.getByRole('button', { name: 'View thread' }).click();
	const composer = page.getByTestId('message-composer-input-thread');
	await expect(composer).toBeVisible();
	const choosing = page.waitForEvent('filechooser');
	// The room beneath the thread has a composer too, so the last visible button is the one that
	// belongs to the thread.
	await page.getByTestId('message-composer-actions').filter({ visible: true }).last().click();
	await page.getByText('Choose file').click();
	await (await choosing).setFiles({ name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Monday') });
	await composer.fill('Not the roses');
	const back = page.getByTestId('header-back').filter({ visible: true });
	// Leaves the thread with a text and a file in it, so that neither is on the screen when its
	// first message goes.
	await back.click();
	await expect(composer).toBeHidden();

	// Bob acts through the server's interface without a browser of his own, and may delete the
	// message because he wrote it.
	const { ask } = await signInAs(workspace, 'bob');
	await ask('POST', 'chat.delete', { roomId: 'garden', msgId: 'head' });
	await expect(page.getByText('Who waters the plants?')).toHaveCount(0);
	// Leaves the room by whichever way the layout offers, the back button or the row of another
	// room. If both are there, first picks one, as a click on two matches would fail.
	await back.or(roomRow(page, 'shed')).filter({ visible: true }).first().click();
	// The flag s lets the dots run across line breaks, so the dialog may set the reason, the text
	// and the file name on separate lines.
	await expect(page.getByRole('alertdialog')).toContainText(/deleted the message.*Not the roses.*plan.txt/s);
});
