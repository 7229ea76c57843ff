/*
 * Creates channels, direct conversations and discussions through the client's forms, and checks
 * that the new room opens straight away. Shared helpers go from the rooms list to choosing people
 * and then to naming the room, so each must start on the screen where the one before it ended.
 * Most tests open their own workspace with the same four people and one room, whose name and
 * message they rely on.
 */
import type { Page } from '@playwright/test';
import { openClient, placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

/**
 * The password follows from the name, as in 'alice-demo'. Only alice is an admin as well.
 */
const people = ['alice', 'bob', 'carol', 'dave'].map(username => ({
	username,
	password: `${username}-demo`,
	roles: username === 'alice' ? ['user', 'admin'] : ['user']
}));

const garden = {
	_id: 'garden',
	name: 'garden',
	members: ['alice', 'bob'],
	messages: [{ from: 'bob', text: 'Who waters the plants?', minutesAgo: 9 }]
};

const header = (page: Page) => page.getByTestId('room-header').filter({ visible: true });

/** From a room; on a tablet the list is still there. */
async function backToList(page: Page): Promise<void> {
	// isVisible answers at once without waiting, so where there is no button to go back the step
	// is simply left out.
	const back = page.getByTestId('header-back').filter({ visible: true });
	if (await back.isVisible()) await back.click();
}

/** From the rooms list to the people for a new room, and on. */
async function begin(page: Page, kind: string, members: readonly string[]): Promise<void> {
	await page.getByTestId('rooms-list-view-create-channel').click();
	await page.getByTestId(`new-message-view-create-${kind}`).click();
	for (const name of members) {
		await page.getByTestId('select-users-view-search').fill(name);
		await page.getByTestId(`select-users-view-item-${name}`).click();
		// Waits until the person counts as chosen before the next name replaces the search, which
		// may take the row away.
		await expect(page.getByTestId(`selected-user-${name}`)).toBeVisible();
	}
	await page.getByTestId('selected-users-view-submit').click();
}

async function nameIt(page: Page, name: string): Promise<void> {
	// Filling replaces what is there, so the same helper serves for a second try after a name was
	// refused.
	await page.getByTestId('create-channel-name').fill(name);
	await page.getByTestId('create-channel-submit').click();
}

test('a new channel opens at once, and shows at those who are in it', async ({ client: alice, browser }) => {
	const workspace = await openWorkspace({ people, rooms: [garden] });
	// A context of its own keeps bob's session apart from alice's in the same browser. The client
	// has to be opened by hand here.
	const other = await browser.newContext();
	const bob = await other.newPage();
	await openClient(bob);
	// Both must be signed in before the channel exists: bob's row then has to appear by itself,
	// without a reload.
	await Promise.all([signInTo(alice, workspace, 'alice'), signInTo(bob, workspace, 'bob')]);

	await begin(alice, 'channel', ['bob', 'carol']);
	// The name is taken by the seeded room, so this is refused. The form must stay open, as the
	// second name is given without choosing the people again.
	await nameIt(alice, 'garden');
	await alice.getByText('A channel with name garden exists').waitFor();
	await alice.getByRole('button', { name: 'OK' }).click();
	await nameIt(alice, 'greenhouse');
	await expect(header(alice)).toContainText('greenhouse');
	await expect(roomRow(bob, 'greenhouse')).toBeVisible();
	// The test has made this context itself, so it closes it too.
	await other.close();
});

test('people stay in their places while one after another is ticked', async ({ client: page, workspace }) => {
	await signInTo(page, workspace, 'alice');
	await page.getByTestId('rooms-list-view-create-channel').click();
	await page.getByTestId('new-message-view-create-channel').click();
	const carol = page.getByTestId('select-users-view-item-carol');
	// Measured before anybody is ticked. What then appears for bob must not push carol's row away
	// from under the pointer.
	const place = await placeOf(carol);
	await page.getByTestId('select-users-view-item-bob').click();
	await expect(page.getByTestId('selected-user-bob')).toBeVisible();
	expect(await carol.boundingBox()).toEqual(place);
});

test('conversations with several people, and with somebody new', async ({ client: page }) => {
	const workspace = await openWorkspace({ people, rooms: [garden] });
	await signInTo(page, workspace, 'alice');
	await begin(page, 'direct-message', ['bob', 'carol']);
	// The title names the others, not alice herself.
	await expect(header(page)).toContainText('bob, carol');

	await backToList(page);
	await page.getByTestId('rooms-list-view-create-channel').click();
	// Part of a name is enough. Dave shares no room with alice in this seed, so the conversation
	// is a new one.
	await page.getByTestId('new-message-view-search').fill('dav');
	await page.getByTestId('new-message-view-item-dave').click();
	await expect(header(page)).toContainText('dave');
});

test('a discussion begins with a message', async ({ client: page }) => {
	const workspace = await openWorkspace({ people, rooms: [garden] });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	// A locator is looked up anew at each use, so the same one still works after leaving the
	// garden and coming back.
	const messages = page.getByTestId('room-view-messages').filter({ visible: true });
	await messages.getByText('Who waters the plants?').click({ button: 'right' });
	await page.getByTestId('message-actions-create-discussion').click();
	const name = page.getByTestId('multi-select-discussion-name');
	// The form is filled in from the message: its text becomes the name, and its room the channel.
	await expect(name).toHaveValue('Who waters the plants?');
	await expect(page.getByTestId('create-discussion-select-channel')).toHaveAccessibleName(/garden$/);
	await name.fill('Watering');
	await page.getByTestId('create-discussion-submit').click();
	await expect(header(page)).toContainText('Watering');

	await backToList(page);
	await roomRow(page, 'garden').click();
	// The room where the discussion began must show it as well, under the name that was given
	// last.
	await expect(messages.getByText('Watering')).toBeVisible();
});
