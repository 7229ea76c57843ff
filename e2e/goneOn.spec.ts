/*
 * Checks that a late answer, an open sheet or a removal affects only the room it belongs to once
 * somebody has moved on. Each test starts its own workspace through `open`, signs alice in and
 * moves her about by clicks and by links. A call has to be held before the action that sends it,
 * and the `release` that comes back lets it go on once the page is elsewhere. Removals are made
 * directly in the workspace's records, and its traffic shows which calls have arrived.
 */
import type { Page } from '@playwright/test';
import { Refusal } from '../workspace/server/refusal';
import type { Workspace } from '../workspace/startWorkspace';
import { followLink, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/** What becomes of the screens, sheets and answers of somebody who has gone on. */

const open = () =>
	openWorkspace({
		// So that each method has its own name in the traffic.
		settings: { API_Use_REST_For_DDP_Calls: false },
		people: ['alice', 'bob', 'carol'].map(username => ({
			username,
			password: `${username}-demo`,
			roles: username === 'alice' ? ['user', 'admin'] : ['user']
		})),
		rooms: [
			{
				_id: 'garden',
				name: 'garden',
				members: ['alice', 'bob'],
				messages: [{ _id: 'mine', from: 'alice', text: 'I water the plants', minutesAgo: 8 }]
			},
			{ _id: 'kitchen', name: 'kitchen', members: ['alice', 'bob'] },
			{ _id: 'cellar', name: 'cellar', members: ['bob', 'alice'] }
		]
	});

/**
 * More than one room can be in the page at a time, and Playwright refuses to act on a locator that
 * matches several elements, so only the visible field counts.
 */
const composer = (page: Page) => page.getByTestId('message-composer-input').filter({ visible: true });
const message = (page: Page) =>
	page.getByTestId('room-view-messages').filter({ visible: true }).getByText('I water the plants', { exact: true });
const title = (page: Page, room: string) => page.getByTestId(`room-view-title-${room}`).filter({ visible: true });

/**
 * URLSearchParams escapes the address and the slash, so the path for the kitchen becomes
 * `channel%2Fkitchen`. The tests use this way also while a sheet or a question covers the room.
 */
const leadTo = (page: Page, { url }: Workspace, room: string) =>
	followLink(page, `room?${new URLSearchParams({ host: url, path: `channel/${room}` })}`);

/** Each begins something whose answer leads on, and gives the call that it waits for. */
const beginnings: Record<string, (page: Page) => Promise<void>> = {
	async addUsersToRoom(page) {
		await roomRow(page, 'garden').click();
		await title(page, 'garden').click();
		await page.getByTestId('room-actions-members').click();
		await page.getByTestId('room-actions-add-user').click();
		await page.getByTestId('select-users-view-search').fill('carol');
		await page.getByTestId('select-users-view-item-carol').click();
		// The second click must not send a second call; the count at the end of the test checks
		// that.
		await page.getByTestId('selected-users-view-submit').dblclick();
	},
	// Nobody is chosen before the selection is submitted, so this way of beginning needs no search
	// for people.
	async 'groups.create'(page) {
		await page.getByTestId('rooms-list-view-create-channel').click();
		await page.getByTestId('new-message-view-create-channel').click();
		await page.getByTestId('selected-users-view-submit').click();
		await page.getByTestId('create-channel-name').fill('greenhouse');
		await page.getByTestId('create-channel-submit').click();
	}
};

// The key of each entry does double duty: it names the test and it is the call to be held and
// counted, so it has to match the name in the traffic exactly.
for (const [call, begin] of Object.entries(beginnings))
	test(`a late answer to "${call}" leaves somebody alone who writes elsewhere by then`, async ({ client: page }) => {
		const workspace = await open();
		await signInTo(page, workspace, 'alice');
		// Holding comes before `begin`, as the answer could otherwise arrive while the page is
		// still where it started.
		const release = workspace.traffic.holdNext(call);
		await begin(page);
		// Without this wait the link might lead away before the client has sent anything, and
		// there would be no late answer to test.
		await expect.poll(() => workspace.traffic.named(call).length).toBe(1);
		await leadTo(page, workspace, 'kitchen');
		// On a tablet the room before it has a text field, too.
		await expect(title(page, 'kitchen')).toBeVisible();
		await composer(page).fill('Who cooks');
		release();
		// A wrong move to another screen would leave nothing to wait for, so the answer gets a
		// fixed time to do its harm before the checks.
		await page.waitForTimeout(1500);
		// Unlike `fill`, this types without clearing the field. "Who cooks" followed by " today?"
		// gives the full sentence only if the draft has survived the answer.
		await composer(page).pressSequentially(' today?');
		await expect(title(page, 'kitchen')).toBeVisible();
		await expect(composer(page)).toHaveValue('Who cooks today?');
		expect(workspace.traffic.named(call)).toHaveLength(1);
	});

test('whoever has gone on is led back to a message that the workspace has refused', async ({ client: page }) => {
	const workspace = await open();
	await signInTo(page, workspace, 'alice');
	workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-not-allowed', 'Not allowed'));
	// The same call is both refused and held, so the refusal reaches the client only after
	// `release`, when the kitchen is already open.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	await roomRow(page, 'garden').click();
	await composer(page).fill('Who waters?');
	await page.getByRole('button', { name: 'Send message' }).click();
	await leadTo(page, workspace, 'kitchen');
	await expect(title(page, 'kitchen')).toBeVisible();
	release();
	const banner = page.getByTestId("in-app-notification-The message couldn't be sent").first();
	await expect(banner).toContainText('garden');
	// The notification names the room and also leads there: the click has to bring back the garden
	// with the unsent text still in it.
	await banner.click();
	await expect(title(page, 'garden')).toBeVisible();
	await expect(page.getByTestId('room-view-messages').getByText('Who waters?').filter({ visible: true })).toBeVisible();
});

test('the menu of a message and the question that it has led to go with their room', async ({ client: page }) => {
	const workspace = await open();
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await message(page).click({ button: 'right' });
	await expect(page.getByTestId('action-sheet')).toBeVisible();
	await leadTo(page, workspace, 'kitchen');
	await expect(title(page, 'kitchen')).toBeVisible();
	await expect(page.getByTestId('action-sheet')).toBeHidden();

	// The second round goes one step further, from the menu to the question whether to delete,
	// before the room is left.
	await leadTo(page, workspace, 'garden');
	await message(page).click({ button: 'right' });
	await page.getByTestId('message-actions-delete').click();
	const confirm = page.getByRole('alertdialog').getByRole('button', { name: 'Delete' });
	await expect(confirm).toBeVisible();
	await leadTo(page, workspace, 'kitchen');
	await expect(title(page, 'kitchen')).toBeVisible();
	// The click needs the question to be still on the screen above the kitchen. Answering it there
	// may close it but must not delete the message of the garden.
	await confirm.click();
	await expect(confirm).toBeHidden();
	// A call sent by mistake gets time to arrive before the empty list is taken as proof.
	await page.waitForTimeout(300);
	expect(workspace.traffic.named('chat.delete')).toEqual([]);
});

test('who is removed from a room is led out of it from whatever lies above, and keeps their text', async ({
	client: page
}) => {
	const workspace = await open();
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await composer(page).fill('Nobody has read this');
	await message(page).click({ button: 'right' });
	await page.getByTestId('message-actions-forward').click();
	await expect(page.getByTestId('forward-message-view')).toBeVisible();

	const { people, rooms } = workspace.records;
	const alice = people.all().find(({ username }) => username === 'alice');
	const garden = rooms.find('garden');
	// This changes the records without any action in alice's page, so the client learns of it from
	// the workspace alone. If either record were absent nothing would happen, and the next
	// expectation would fail.
	if (alice && garden) rooms.leave(garden, alice);
	await expect(page.getByText('You were removed from garden')).toBeVisible();
	// The draft typed before the forward screen was opened is what there is to copy.
	await expect(page.getByRole('button', { name: 'Copy my text' })).toBeVisible();
	await page.getByRole('button', { name: 'OK' }).click();
	await expect(page.getByTestId('forward-message-view')).toBeHidden();
	await expect(page.getByTestId('room-view')).toBeHidden();

	await roomRow(page, 'kitchen').click();
	// What is on its way will be refused.
	const release = workspace.traffic.holdNext('chat.sendMessage');
	await composer(page).pressSequentially('Nor this');
	await page.getByRole('button', { name: 'Send message' }).click();
	// The message has to be with the workspace, still unanswered, before alice is removed. The
	// text is then neither delivered nor refused, and must be offered for copying all the same.
	await expect.poll(() => workspace.traffic.named('chat.sendMessage').length).toBe(1);
	const kitchen = rooms.find('kitchen');
	if (alice && kitchen) rooms.leave(kitchen, alice);
	await expect(page.getByText('You were removed from kitchen')).toBeVisible();
	await expect(page.getByRole('button', { name: 'Copy my text' })).toBeVisible();
	// Nothing is checked after this; it keeps the held call from staying pending when the
	// workspace closes.
	release();
});

test('what was being changed about a room goes with it, and a report about somebody there goes on', async ({
	client: page
}) => {
	const workspace = await open();
	const { people, rooms } = workspace.records;
	// Looks alice and the room up afresh on each call, and does nothing if one is not found. The
	// click on OK that follows each use would then wait in vain for its button.
	const loseRoom = (rid: string) => {
		const alice = people.named('alice');
		const room = rooms.find(rid);
		if (alice && room) rooms.leave(room, alice);
	};
	const ok = page.getByRole('button', { name: 'OK' });
	// Bob's message puts his name into the garden, which is the way to his profile further down.
	workspace.say('bob', 'garden', 'Weeds!');
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'kitchen').click();
	await title(page, 'kitchen').click();
	await page.getByTestId('room-actions-info').click();
	await page.getByTestId('room-info-view-edit-button').click();
	await page.getByTestId('room-info-edit-view-topic').fill('Soups');
	loseRoom('kitchen');
	await ok.click();
	// The unsaved topic does not keep the screen open: one OK closes both the edit screen and the
	// room below it.
	await expect(page.getByTestId('room-info-edit-view')).toBeHidden();
	await expect(page.getByTestId('room-view')).toBeHidden();

	await roomRow(page, 'garden').click();
	await page.getByTestId('username-header-bob').click();
	await page.getByTestId('room-info-view').getByRole('button', { name: 'Report' }).click();
	const report = page.getByTestId('report-user-view-input');
	await report.fill('Shouts');
	loseRoom('garden');
	await ok.click();
	// The report concerns bob and not the garden, so it outlives the room, with the text typed so
	// far.
	await expect(report).toHaveValue('Shouts');
	await page.goBack();
	// Going back with text in the field brings up a question first. Once the text is discarded,
	// neither bob's profile nor the lost room may reappear from below.
	await page.getByRole('button', { name: 'Discard' }).click();
	await expect(report).toBeHidden();
	await expect(page.getByTestId('room-info-view')).toBeHidden();
	await expect(page.getByTestId('room-view')).toBeHidden();
});
