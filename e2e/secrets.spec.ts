/*
 * Lets alice and bob use encrypted rooms in many ways while a recording follows their devices, and
 * then looks in it for the words they used. The steps run in one test and build on each other:
 * they share the pages, the rooms and the messages of earlier steps, so their order matters.
 * SECRETS must not turn up at the end, whereas a few texts from before a room was encrypted must,
 * which proves that the recording works. The helpers at the top act on what is visible, as covered
 * screens can stay in the document.
 */
import type { Browser, Page } from '@playwright/test';
import type { Workspace } from '../workspace/startWorkspace';
import { inClient, openClient, placeOf, roomRow, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';
import { Recording } from './recording';

const members = ['alice', 'bob'];
const people = members.map(username => ({ username, password: `${username}-demo`, roles: ['user'] }));
const rooms = [
	{
		_id: 'garden',
		name: 'garden',
		type: 'p' as const,
		members,
		encrypted: true,
		messages: [{ from: 'bob', text: 'Paprika season', t: 'discussion-created', drid: 'season' }]
	},
	{ _id: 'letters', type: 'd' as const, members, encrypted: true },
	// They become encrypted later.
	{ _id: 'plans', name: 'plans', type: 'p' as const, members },
	{ _id: 'recipes', name: 'recipes', type: 'p' as const, members }
];

const visible = (page: Page, testId: string | RegExp) => page.getByTestId(testId).filter({ visible: true });
const composer = (page: Page) => visible(page, /^message-composer-input/);
const dialog = (page: Page, button: string) => page.getByRole('alertdialog').getByRole('button', { name: button });
const back = (page: Page) => visible(page, /^(header|custom-header)-back$/).click();
/**
 * Rows in the list of rooms show the last message too, so only the room's own messages count. A
 * quote can repeat a text, hence the first match.
 */
const sees = (page: Page, text: string) =>
	expect(
		visible(page, /^room-view-messages/)
			.getByText(text)
			.first()
	).toBeVisible();
const send = (page: Page) => page.getByRole('button', { name: 'Send message' }).click();

/** A room that is open stays until the next one has been found. */
async function openRoom(page: Page, name: string): Promise<void> {
	await roomRow(page, name).click();
	await visible(page, `room-view-title-${name}`).waitFor();
}

async function write(page: Page, text: string): Promise<void> {
	await composer(page).fill(text);
	await send(page);
}

/** What is dropped while the room before this one is still leaving goes with that, so whoever sees no file drops it again. */
async function dropFile(page: Page, file: { name: string; content: string }): Promise<void> {
	const dropped = page.getByRole('button', { name: file.name });
	// Each try drops the file and gives it 3 seconds to appear, and all tries together end after
	// 20 seconds.
	await expect(async () => {
		// A File can't be handed from the test to the page, so only name and content cross over
		// and the file is made there.
		await page.evaluate(({ name, content }) => {
			const dataTransfer = new DataTransfer();
			dataTransfer.items.add(new File([content], name, { type: 'text/plain' }));
			const lists = [...document.querySelectorAll('[data-testid="room-view-messages"]')];
			// Several rooms can be in the document during a transition. The last visible list gets
			// the file, and if there is none, nothing is dropped and the next try follows.
			const shown = lists.findLast(list => list.checkVisibility());
			shown?.dispatchEvent(new DragEvent('drop', { bubbles: true, cancelable: true, dataTransfer }));
		}, file);
		await expect(dropped).toBeVisible({ timeout: 3000 });
	}).toPass({ timeout: 20_000 });
}

async function sendFile(page: Page, file: { name: string; content: string; caption: string }): Promise<void> {
	await dropFile(page, file);
	// The dropped file waits at the composer, so what is written now goes along as its caption.
	await write(page, file.caption);
	await sees(page, file.caption);
}

async function choose(page: Page, text: string, entry: string): Promise<void> {
	// The exact match keeps a longer message that merely contains the text from being taken.
	await visible(page, 'room-view-messages').getByText(text, { exact: true }).first().click({ button: 'right' });
	await page.getByTestId(`message-actions-${entry}`).click();
	// Waits until the menu has gone, so that it can't cover what is clicked next.
	await expect(page.getByTestId(`message-actions-${entry}`)).toBeHidden();
}

async function search(page: Page, text: string): Promise<void> {
	await visible(page, 'room-view-search').click();
	await page.getByTestId('search-message-view-input').fill(text);
	await expect(page.getByTestId('search-messages-view').getByText(text).first()).toBeVisible();
	await back(page);
}

/** Swipes the room out of the list, and opens it again by the list's search. */
async function hideAndReopen(page: Page, name: string): Promise<void> {
	const { x, y, width } = await placeOf(roomRow(page, name));
	// From 20 px to 250 px off the right edge, which is 230 px to the left. In a row at x 0 that
	// is 390 wide, the pointer goes from 370 to 140.
	await page.mouse.move(x + width - 20, y + 30);
	await page.mouse.down();
	await page.mouse.move(x + width - 250, y + 30, { steps: 10 });
	await page.mouse.up();
	await expect(roomRow(page, name)).toHaveCount(0);
	await page.getByTestId('rooms-list-view-search').click();
	await page.getByTestId('rooms-list-view-search-input').fill(name);
	await openRoom(page, name);
}

test('nothing that people say in encrypted rooms can be read on its way, whatever they do there', async ({ browser }, {
	project
}) => {
	test.skip(project.name === 'tablet', 'The width of the window changes nothing of what is sent.');
	const workspace = await openWorkspace({ people, rooms, settings: { E2E_Enable: true } });
	const { records, traffic } = workspace;
	const recording = new Recording();
	const network = await recording.openNetwork(workspace);
	// The workspace states the recorded address as its own, the same one that the devices sign in
	// to.
	records.settings.change('Site_Url', network.url);
	// Changes the room in the workspace itself, without any client asking for it. A room that
	// isn't found is left alone.
	const encrypt = (rid: string) => {
		const room = records.rooms.find(rid);
		if (room) records.rooms.update(room, { encrypted: true });
	};
	const open = (user: string) => openDevice(browser, recording, { ...workspace, url: network.url }, user);
	const alice = await open('alice');
	const bob = await open('bob');
	await openRoom(alice, 'garden');
	await openRoom(bob, 'garden');

	await test.step('messages, files, threads, edits and quotes', async () => {
		await write(alice, 'Zanzibar');
		await sees(bob, 'Zanzibar');
		await sendFile(alice, { name: 'tamarind.txt', content: 'Marzipan inside', caption: 'Grüße vom Müller' });
		await sees(bob, 'tamarind.txt');
		await choose(alice, 'Zanzibar', 'edit');
		// The edit has put the old text into the composer. Filling replaces it, and sending then
		// saves the change instead of adding a message.
		await write(alice, 'Zanzibar and Pemba');
		await sees(bob, 'Zanzibar and Pemba');
		for (const mark of ['star', 'pin']) await choose(alice, 'Zanzibar and Pemba', mark);
		await choose(bob, 'Zanzibar and Pemba', 'quote');
		await write(bob, 'Cardamom');
		await sees(alice, 'Cardamom');
		await choose(bob, 'Cardamom', 'reply-in-thread');
		await write(bob, 'Turmeric');
		await sees(bob, 'Turmeric');
		// A thread bears the beginning of its first message, and browsers keep what the page is called.
		await expect(bob).toHaveTitle(/^garden/);
		await back(bob);
	});

	await test.step('commands and their previews', async () => {
		for (const command of ['/me likes vanilla', '/sticker vanilla']) {
			// Typed key by key, as previews react to what has been typed so far. After the Cancel
			// the command has to stand in the composer unchanged, and its word must not have left
			// the device.
			await composer(alice).pressSequentially(command);
			await send(alice);
			await dialog(alice, 'Cancel').click();
			await expect(composer(alice)).toHaveValue(command);
			await composer(alice).fill('');
		}
	});

	await test.step('searches', async () => {
		await search(alice, 'Pemba');
		await visible(alice, 'room-view-header-threads').click();
		const threads = alice.getByTestId('thread-messages-view');
		await threads.getByText('Cardamom').waitFor();
		await alice.getByTestId('thread-messages-view-search-icon').click();
		const field = alice.getByTestId('thread-messages-view-search-header');
		// No message contains this word, but a search that finds nothing could give it away just
		// as well.
		await field.fill('nutmeg');
		await expect(threads.getByText('No results found')).toBeVisible();
		await field.press('Escape');
		await back(alice);
		await visible(alice, 'room-header').click();
		await alice.getByTestId('room-actions-discussions').click();
		await alice.getByRole('button', { name: 'Search' }).filter({ visible: true }).click();
		const season = visible(alice, 'discussions-view-Paprika season');
		await season.waitFor();
		const discussions = alice.getByTestId('discussion-messages-view-search-header');
		await discussions.fill('lemon');
		await expect(season).toBeHidden();
		// The discussion went with a word that doesn't fit and has to return with one that does,
		// so the field really filters.
		await discussions.fill('paprik');
		await expect(season).toBeVisible();
		await discussions.press('Escape');
		// Once the search is closed, two screens lie above the room: the discussions and the
		// room's actions.
		for (let screens = 0; screens < 2; screens++) await back(alice);
	});

	await test.step('rooms that were hidden', async () => {
		// The direct room has no name of its own and stands in alice's list under bob's.
		for (const [name, spice] of [
			['garden', 'Saffron'],
			['bob', 'Sumac']
		] as const) {
			// Each round begins inside a room, and the swipe needs the list.
			await back(alice);
			await hideAndReopen(alice, name);
			await write(alice, spice);
			await sendFile(alice, { name: `${spice}.txt`, content: `${spice} grows`, caption: `${spice} to see` });
			await search(alice, spice);
		}
		await back(alice);
		await openRoom(alice, 'garden');
	});

	await test.step('a second device', async () => {
		const key = `${network.url}-VQ_E2E_RANDOM_PASSWORD_KEY`;
		// Bob's first device holds the password in its preferences, under the address that it
		// signed in to. The second device has to be given it by hand.
		const password = (await inClient(bob, ({ preferences }, name) => preferences.getString(name), key)) ?? '';
		const tablet = await open('bob');
		await openRoom(tablet, 'garden');
		await tablet.getByRole('button', { name: 'Enter E2EE password' }).click();
		await tablet.getByTestId('e2e-enter-your-password-view-password').fill(password);
		await tablet.getByTestId('e2e-enter-your-password-view-password').press('Enter');
		// Alice sent this before the second device signed in, so the password has to open older
		// messages too.
		await sees(tablet, 'Saffron');
		await write(tablet, 'Fennel');
		await sees(alice, 'Fennel');
		// The password is known only while the test runs, so it is looked for here and not among
		// SECRETS.
		expect(recording.find([password])).toEqual([]);
		await tablet.context().close();
	});

	await test.step("the room's settings", async () => {
		await visible(alice, 'room-header').click();
		await alice.getByTestId('room-actions-info').click();
		await alice.getByTestId('room-info-view-edit-button').click();
		// The second press puts the switch back, so the room is saved as private as it was.
		for (let presses = 0; presses < 2; presses++) await alice.getByRole('switch', { name: /^Public/ }).click();
		await alice.getByTestId('room-info-edit-view-topic').fill('Bulbs');
		await alice.getByTestId('room-info-edit-view-submit').click();
		await expect(alice.getByText('Settings succesfully changed')).toBeVisible();
		// Back from the edit form over the info and the actions to the room.
		for (let screens = 0; screens < 3; screens++) await back(alice);
		await write(alice, 'Juniper');
		await sees(bob, 'Juniper');
	});

	await test.step('encryption that an administrator switches off', async () => {
		records.settings.change('E2E_Enable', false);
		// The setting reaches the client with some delay, and a message sent before that would
		// still go out as usual.
		await expect.poll(() => inClient(alice, ({ store }) => store.getState().settings.E2E_Enable)).toBe(false);
		// The room is still encrypted while encryption is off, so the client has to ask instead of
		// sending. The text stays after the Cancel and goes out once encryption is on again.
		await write(alice, 'Rosemary');
		await dialog(alice, 'Cancel').click();
		await expect(composer(alice)).toHaveValue('Rosemary');
		records.settings.change('E2E_Enable', true);
		await expect.poll(() => inClient(alice, ({ store }) => store.getState().settings.E2E_Enable)).toBe(true);
		await send(alice);
		await sees(bob, 'Rosemary');
	});

	await test.step('what was written before its room was encrypted', async () => {
		for (const page of [alice, bob]) {
			await back(page);
			await openRoom(page, 'plans');
		}
		// This one is meant to be readable, and the end of the test looks for it.
		await write(alice, 'Open sesame');
		await sees(bob, 'Open sesame');
		await alice.context().setOffline(true);
		network.cut();
		// Written while the room is still open to read and alice is offline. By the time she is
		// back the room is encrypted, so the waiting message has to be encrypted before it leaves.
		await write(alice, 'Oregano');
		encrypt('plans');
		await alice.context().setOffline(false);
		await sees(bob, 'Oregano');

		await back(alice);
		await openRoom(alice, 'recipes');
		// Holds the next two uploads, one release for each.
		const releases = [1, 2].map(() => traffic.holdNext('rooms.media/recipes'));
		for (const name of ['poppy', 'aniseed', 'caraway']) {
			await dropFile(alice, { name: `${name}.txt`, content: `${name} seeds` });
			await send(alice);
		}
		// Two of the three files are on their way unencrypted and hang, while the third has not
		// started. That is why only the caraway is among SECRETS, and the other two are expected
		// in the recording.
		await expect.poll(() => traffic.named('rooms.media/recipes').length).toBe(2);
		encrypt('recipes');
		// Somebody has heard of it.
		await expect.poll(() => records.rooms.find('recipes')?.e2eKeyId).toBeTruthy();
		// The room has its key by now. Released sooner, the third file could start before anybody
		// knew that it has to be encrypted.
		for (const release of releases) release();
		await sees(alice, 'caraway.txt');
	});

	// What may be read is there, so the recording has missed nothing.
	expect(recording.find(['Open sesame', 'poppy.txt', 'aniseed seeds', 'stream-notify-user'])).toHaveLength(4);
	expect(recording.find(SECRETS)).toEqual([]);
	network.close();
});

/** A word of each thing that was said, in the order of the steps. */
const SECRETS = [
	...['Zanzibar', 'tamarind', 'Marzipan', 'Grüße', 'Müller', 'Pemba', 'Cardamom', 'Turmeric'],
	...['vanilla', 'nutmeg', 'lemon', 'paprik', 'Saffron', 'Sumac', 'Fennel', 'Juniper', 'Rosemary', 'Oregano', 'caraway']
];

async function openDevice(browser: Browser, recording: Recording, workspace: Workspace, user: string): Promise<Page> {
	const context = await browser.newContext();
	// Watched before its first page opens, so that the sign-in is recorded as well.
	recording.watch(context);
	const page = await context.newPage();
	await openClient(page);
	// Who writes much is asked at some time how they like the app.
	const question = page.getByRole('alertdialog', { name: 'Are you enjoying this app?' });
	await page.addLocatorHandler(question, () => question.getByRole('button', { name: 'No' }).click());
	await signInTo(page, workspace, user);
	return page;
}
