/*
 * Moves through the client by keys and checks where the focus lands and what a screen reader is
 * told. `goTo` presses one key until the wanted element has the focus, so each use also proves
 * that the element can be reached from where the step before left off. The order of steps
 * therefore matters even where no check stands between them. The test of calls adds a second page
 * for the caller and reads the client's own state through `inClient`.
 */
import type { Locator, Page } from '@playwright/test';
import { Refusal } from '../workspace/server/refusal';
import { inClient, openClient, roomRow, showScreen, signInTo } from './client';
import { expect, openWorkspace, test } from './fixtures';

const rooms = [{ _id: 'garden', name: 'garden', members: ['alice', 'bob'] }];

const isFocused = (target: Locator) => target.evaluate(element => element === document.activeElement);

async function goTo(page: Page, target: Locator, key = 'Tab'): Promise<void> {
	// The focus is checked before each press, so a target that already has it costs none. The
	// limit of 25 ends the search where the focus is trapped or goes round in circles, and the
	// expectation below then fails.
	for (let presses = 0; presses < 25 && !(await isFocused(target)); presses++) await page.keyboard.press(key);
	await expect(target).toBeFocused();
}

const spoken = (page: Page) => page.getByRole('log').locator('p');

test('by keyboard one answers in a thread, and reacts with any emoji', async ({ client: page }) => {
	const workspace = await openWorkspace({ rooms });
	// The id of this message makes the next one a reply in its thread, so it has to be posted
	// first.
	const head = workspace.say('bob', 'garden', 'Who waters the plants?');
	workspace.say('alice', 'garden', 'Tomorrow me', { tmid: head._id });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	await page.getByRole('button', { name: /^bob .*Who waters/ }).click();
	const reply = page.getByRole('button', { name: /Tomorrow me/ });
	await reply.focus();
	// The room's own field can be in the page along with the thread's, hence the last one.
	await goTo(page, page.getByTestId(/^message-composer-input/).last());

	await reply.focus();
	await page.keyboard.press('ContextMenu');
	const more = page.getByRole('button', { name: 'Select emoji reaction' });
	await more.waitFor();
	await goTo(page, more);
	await page.keyboard.press('Enter');
	const picker = page.getByTestId('reaction-picker');
	await expect(picker).toBeVisible();
	// The focus may still move while the picker opens, so the check waits until that has settled.
	await page.waitForTimeout(1000);
	expect(await page.getByRole('dialog').evaluate(sheet => sheet.contains(document.activeElement))).toBe(true);
	await page.keyboard.press('Escape');
	// Closing the picker gives the focus back to the message from which the menu was opened, not
	// to the menu's button, which is gone.
	await expect(reply).toBeFocused();
});

test('whoever has a sheet open or chooses a passcode answers a call by keyboard, or goes on there', async ({
	client: page,
	browser,
	viewport
}) => {
	const workspace = await openWorkspace({ rooms, permissions: { 'allow-internal-voice-calls': ['user'] } });
	await signInTo(page, workspace, 'alice');
	// A context of his own keeps bob's session apart from alice's, as pages of one context share
	// their storage.
	const context = await browser.newContext({ baseURL: process.env.CLIENT_URL });
	const bob = await context.newPage();
	await openClient(bob);
	await signInTo(bob, workspace, 'bob');
	// Both sides need a running media session before bob calls; otherwise the call could be lost
	// and the test would wait for it in vain.
	await expect.poll(() => inClient(bob, ({ calls }) => calls.mediaSessionInstance.isStarted())).toBe(true);
	await expect.poll(() => inClient(page, ({ calls }) => calls.mediaSessionInstance.isStarted())).toBe(true);

	await page.getByTestId('rooms-list-header-servers-list-button').click();
	const sheet = page.getByRole('dialog', { name: 'Workspaces' });
	await expect(sheet).toBeVisible();
	// A function because bob calls twice: the first call is declined from above the sheet, the
	// second accepted from the passcode dialog.
	const call = () =>
		inClient(
			bob,
			({ calls }, id) => calls.mediaSessionInstance.startCall(id, 'user'),
			workspace.records.people.named('alice')?._id ?? ''
		);
	await call();
	const decline = page.getByTestId('incoming-call-decline');
	await decline.waitFor();
	await goTo(page, page.getByTestId('incoming-call-accept'));
	// One step beyond Accept leads back into the sheet, so the buttons of the call and the open
	// sheet form one round and neither traps the focus.
	await page.keyboard.press('Tab');
	expect(await sheet.evaluate(element => element.contains(document.activeElement))).toBe(true);
	await goTo(page, decline, 'Shift+Tab');
	await page.keyboard.press('Enter');
	await expect(decline).toBeHidden();
	await page.keyboard.press('Tab');
	expect(await sheet.evaluate(element => element.contains(document.activeElement))).toBe(true);

	await page.keyboard.press('Escape');
	// The same screen belongs to another navigator on wide layouts: a width of 1024 takes the
	// modal one, a width of 390 or no viewport at all the other.
	const settings = viewport && viewport.width > 700 ? 'ModalStackNavigator' : 'SettingsStackNavigator';
	await showScreen(page, settings, { screen: 'ScreenLockConfigView' });
	await page.getByRole('switch', { name: /passcode/ }).click();
	const choice = page.getByRole('dialog', { name: 'Choose your new passcode' });
	await expect(choice).toBeVisible();
	await call();
	// Accept is looked for inside the passcode dialog, which has to offer the call itself.
	// Accepting closes the dialog, and the call becomes active.
	await goTo(page, choice.getByRole('button', { name: 'Accept' }));
	await page.keyboard.press('Enter');
	await expect(choice).toBeHidden();
	await expect.poll(() => inClient(page, ({ calls }) => calls.useCallStore.getState().callState)).toBe('active');
});

test('a screen reader tells what comes into the open room, what is new elsewhere, and what could not be sent', async ({
	client: page
}) => {
	const workspace = await openWorkspace({ rooms: [...rooms, { name: 'tea', members: ['alice', 'bob'] }] });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const composer = page.getByTestId('message-composer-input');
	await composer.fill('Anybody there?');
	await page.getByTestId('message-composer-send').click();
	// Alice's own message has to be stored before bob answers. The list of exactly one text below
	// then also proves that her own message was not read out.
	await expect.poll(() => workspace.records.messages.of('garden').length).toBe(1);
	workspace.say('bob', 'garden', 'Me');
	await expect(spoken(page)).toHaveText(['New message from bob: Me']);
	for (const text of ['One', 'Two', 'Three']) workspace.say('bob', 'garden', text);
	// Three messages in quick succession are told as a number, and the text of the last one is not
	// read out besides.
	await expect(spoken(page).filter({ hasText: 'New messages: 3' })).toBeVisible();
	await expect(spoken(page).filter({ hasText: 'Three' })).toHaveCount(0);

	workspace.traffic.refuseNext('chat.sendMessage', new Refusal('error-not-allowed', 'No', 400));
	await composer.fill('Lost');
	await page.getByTestId('message-composer-send').click();
	await expect(spoken(page).filter({ hasText: "The message couldn't be sent" })).toBeVisible();
	// The failure is also tied to the message's button, so it is told again whenever the focus
	// comes there, not just once in the log.
	await expect(page.getByRole('button', { name: 'Show message actions' })).toHaveAccessibleDescription(
		"The message couldn't be sent"
	);
});

test('a new screen is told by its heading', async ({ client: page }, { project }) => {
	const isTablet = project.name === 'tablet';
	const workspace = await openWorkspace({ rooms });
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').waitFor();
	const heading = (name: string) => page.getByRole('heading', { name, exact: true });
	const button = (name: string) => page.getByRole('button', { name, exact: true });
	const press = async (name: string) => {
		await goTo(page, button(name));
		await page.keyboard.press('Enter');
	};
	await press('Menu');
	// On a tablet the menu alone leads to the settings; elsewhere they are one more step away.
	if (!isTablet) await press('Settings');
	await expect(heading('Settings')).toBeFocused();
	await press('Language');
	await expect(heading('Change language')).toBeFocused();
	if (isTablet) await expect(page.getByRole('dialog', { name: 'Change language' })).toBeVisible();
	await page.keyboard.press('Escape');
	// Escape must return to the very button that opened the screen, so the keyboard goes on from
	// there.
	await expect(button('Language')).toBeFocused();
});

test('where what had the focus has gone, the keyboard goes on at the place before', async ({ client: page }) => {
	const workspace = await openWorkspace({ rooms });
	for (const text of ['Stays', 'Goes']) workspace.say('alice', 'garden', text);
	await signInTo(page, workspace, 'alice');
	await roomRow(page, 'garden').click();
	const message = (text: string) => page.getByRole('button', { name: new RegExp(`^alice .*${text}`) });
	// Relies on the menu being open with the focus in or near it, since it gets to the entry by
	// Tab.
	const choose = async (name: string) => {
		await goTo(page, page.getByRole('button', { name, exact: true }));
		await page.keyboard.press('Enter');
	};
	await message('Stays').focus();
	await page.keyboard.press('ArrowDown');
	await expect(message('Goes')).toBeFocused();
	await page.keyboard.press('Enter');
	await choose('Reply in thread');
	await expect(page.getByRole('heading', { name: /Goes/ })).toBeVisible();
	// Lets the thread finish opening, so that Escape closes it and the return of the focus is
	// tested from a settled state.
	await page.waitForTimeout(1000);
	await page.keyboard.press('Escape');
	await expect(message('Goes')).toBeFocused();
	await page.keyboard.press('Enter');
	await choose('Delete');
	await page
		.getByRole('alertdialog')
		.getByRole('button', { name: /delete/i })
		.press('Enter');
	await expect(message('Goes')).toBeHidden();
	// The deleted message cannot take the focus back, so it goes to the one before instead of
	// getting lost at the top of the page.
	await expect(message('Stays')).toBeFocused();
});
